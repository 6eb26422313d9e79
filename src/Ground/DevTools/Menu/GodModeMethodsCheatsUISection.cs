/*
 * Lists the cheat methods in a panel with two views: buttons for the classes, or rows for methods.
 * OnClass and the filter text together decide which is shown, and every change of view clears
 * methodsContent and fills it again. Compose builds the objects and wires the back button and the
 * filter to the section, and Enable starts over at the classes.
 */
namespace Fernhallow;

/// <summary>All commands: by class, or by what is typed.</summary>
public sealed class GodModeMethodsCheatsUISection : CheatsUISection
{
    private const int Found = 15;

    private static readonly IReadOnlyList<CheatMethodInfo> methods = CheatMethodInvoker.GetAllCheatMethods();

    /// <summary>
    /// OnClass is an index into this array, with -1 for no open class. Distinct is needed because
    /// each method brings its class name along.
    /// </summary>
    private readonly string[] Class = [.. methods.Select(static m => m.ClassName).Distinct()];
    private int OnClass = -1;

    public override string name => "Methods";
    public required InputField filterText { get; init; }
    public required SceneObject methodsContent { get; init; }
    public required SceneObject returnFromClass { get; init; }

    internal static GodModeMethodsCheatsUISection Compose()
    {
        var (back, filter) = ListHead.Compose();
        var list = Dev.List(RectLayout.Fill(top: 54));
        var section = new GodModeMethodsCheatsUISection
        {
            returnFromClass = back, filterText = filter.Get<InputField>()!, methodsContent = list.Part("Content"),
        };
        back.Button().Clicked += section.Return;
        filter.Get<InputField>()!.Changed += section.OnChangeFilter;
        _ = Ui.Area("Methods", RectLayout.Fill(), back, filter, list).With(section);
        return section;
    }

    public override void Enable()
    {
        base.Enable();
        Return();
    }

    private void Return()
    {
        // Reset before the text, so that a filter change finds no open class and leads to the
        // class list.
        OnClass = -1;
        filterText.Value = "";
        AddAllClasses();
    }

    private void AddAllClasses()
    {
        ListHead.Show(returnFromClass, filterText, opened: null);
        Dev.Clear(methodsContent);
        methodsContent.Children.Add(Class.Select((type, i) => Dev.Button(type, () => OnOpenClass(i), RectLayout.Row(1, Dev.RowHeight))));
    }

    private void OnOpenClass(int index)
    {
        OnClass = index;
        ListHead.Show(returnFromClass, filterText, Class[index]);
        Show(methods.Where(m => m.ClassName == Class[index]));
    }

    private void OnChangeFilter(string value)
    {
        // An emptied filter goes back to what was open before typing. Typed text searches the open
        // class, or all classes when none is open, ignoring case: "add" finds "ReAddAll". Only
        // such a search stops at 15 rows; an opened class is shown in full.
        if (value.Length == 0 && OnClass < 0) AddAllClasses();
        else if (value.Length == 0) OnOpenClass(OnClass);
        else Show(
            methods.Where(m => (OnClass < 0 || m.ClassName == Class[OnClass])
                && m.MethodName.Contains(value, StringComparison.OrdinalIgnoreCase)).Take(Found));
    }

    private void Show(IEnumerable<CheatMethodInfo> shown)
    {
        Dev.Clear(methodsContent);
        methodsContent.Children.Add(shown.Select(static m => MethodUIElement.Compose(m)));
    }
}
