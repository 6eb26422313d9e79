/*
 * Lists the testers' commands in one of three views: all classes, the commands of one class, or
 * the matches of a search. OnClass and the filter text decide which view is shown, and each switch
 * clears methodsContent and fills it again. Opening a class sets OnClass, and the back button or
 * Enable resets it and the filter. The commands themselves are read once and shared by all
 * instances.
 */
namespace Fernhallow;

/// <summary>Page with all commands for testers. They are grouped by class and can be searched.</summary>
public sealed class GodModeMethodsCheatsUISection : CheatsUISection
{
    private const int MaxMatches = 15;

    private static readonly IReadOnlyList<CheatMethodInfo> methods = CheatMethodInvoker.GetAllCheatMethods();

    private readonly string[] Class = [.. methods.Select(static m => m.ClassName).Distinct()];
    /// <summary>
    /// Index into Class of the opened class, or -1 while no class is open.
    /// </summary>
    private int OnClass = -1;

    public override string name => "Methods";
    public required InputField filterText { get; init; }
    public required SceneObject methodsContent { get; init; }
    public required SceneObject returnFromClass { get; init; }

    internal static GodModeMethodsCheatsUISection Compose()
    {
        var (back, filter) = ListHeader.Compose();
        var list = DevUi.List(RectLayout.Fill(top: 54));
        var section = new GodModeMethodsCheatsUISection
        {
            returnFromClass = back, filterText = filter.Get<InputField>()!, methodsContent = list.Part("Content"),
        };
        // The handlers are attached only now, because they are methods of the section, which
        // itself needs these controls to be created.
        back.Button().Clicked += section.ReturnToClasses;
        filter.Get<InputField>()!.Changed += section.OnChangeFilter;
        _ = Ui.Container("Methods", RectLayout.Fill(), back, filter, list).With(section);
        return section;
    }

    public override void Enable()
    {
        base.Enable();
        ReturnToClasses();
    }

    private void ReturnToClasses()
    {
        // Reset before the filter is cleared: if clearing runs OnChangeFilter, an old index there
        // would list the commands of that class again.
        OnClass = -1;
        filterText.Value = "";
        AddAllClasses();
    }

    private void AddAllClasses()
    {
        ListHeader.Show(returnFromClass, filterText, opened: null);
        DevUi.Clear(methodsContent);
        methodsContent.Children.Add(
            Class.Select((type, i) => DevUi.Button(type, () => OnOpenClass(i), RectLayout.Row(1, DevUi.RowHeight))));
    }

    private void OnOpenClass(int index)
    {
        OnClass = index;
        ListHeader.Show(returnFromClass, filterText, Class[index]);
        Show(methods.Where(m => m.ClassName == Class[index]));
    }

    private void OnChangeFilter(string value)
    {
        // An empty filter returns to the view from before the search: all classes, or the open
        // class. Otherwise the search ignores case, covers only the open class if there is one,
        // and shows at most 15 matches.
        if (value.Length == 0 && OnClass < 0) AddAllClasses();
        else if (value.Length == 0) OnOpenClass(OnClass);
        else Show(
            methods.Where(m => (OnClass < 0 || m.ClassName == Class[OnClass])
                && m.MethodName.Contains(value, StringComparison.OrdinalIgnoreCase)).Take(MaxMatches));
    }

    private void Show(IEnumerable<CheatMethodInfo> shown)
    {
        DevUi.Clear(methodsContent);
        methodsContent.Children.Add(shown.Select(static m => MethodUIElement.Compose(m)));
    }
}
