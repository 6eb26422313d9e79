/*
 * Shows saved variables for editing, by collection or by filter, and offers to save or drop the
 * pending changes together. OnCollection holds the open collection, and Opened gives its name to
 * the searches and to PendingVariables, so the foot buttons act on what is open. Rows get ShowFoot
 * as a callback to refresh those buttons. Saving and dropping both end in the list of collections.
 */
namespace Fernhallow;

/// <summary>All saved variables: by collection, or by what is typed. What is changed is written together.</summary>
public sealed class GodModeVarsCheatsUISection : CheatsUISection
{
    private const int Found = 15;

    private readonly IReadOnlyList<Collection> Collections = SaveManager.SaveScritableFile.Collections.Collections;
    private int OnCollection = -1;

    public override string name => "Variables";
    public required InputField filterText { get; init; }
    public required SceneObject variablesContent { get; init; }
    public required SceneObject returnFromCollection { get; init; }
    public required SceneObject FootButtons { get; init; }

    internal static GodModeVarsCheatsUISection Compose()
    {
        var (back, filter) = ListHead.Compose();
        var list = Dev.List(RectLayout.Fill(top: 54, bottom: 52));
        var drop = Dev.Button("Drop changes", null, RectLayout.At(1, 0, 190, 42, -206, 0));
        var save = Dev.Button("Save changes", null, RectLayout.At(1, 0, 190, 42), isMain: true);
        var section = new GodModeVarsCheatsUISection
        {
            returnFromCollection = back, filterText = filter.Get<InputField>()!, variablesContent = list.Part("Content"),
            FootButtons = Ui.Area("Foot", RectLayout.Fill(), drop, save).Hidden(),
        };
        back.Button().Clicked += section.OnReturnButtonClick;
        filter.Get<InputField>()!.Changed += section.OnChangeFilter;
        drop.Button().Clicked += section.Cancel;
        save.Button().Clicked += section.Save;
        _ = Ui.Area("Variables", RectLayout.Fill(), back, filter, list, section.FootButtons).With(section);
        return section;
    }

    /// <summary>
    /// Null while the list of collections is shown. It follows OnCollection, so whoever needs the
    /// name must read it before OnCollection is reset.
    /// </summary>
    private string? Opened => OnCollection < 0 ? null : Collections[OnCollection].nameCollection;

    public override void Enable()
    {
        base.Enable();
        OnReturnButtonClick();
    }

    private void OnReturnButtonClick()
    {
        OnCollection = -1;
        filterText.Value = "";
        AddAllCollections();
    }

    /// <summary>Without the first collection, which belongs to the store itself.</summary>
    private void AddAllCollections()
    {
        ListHead.Show(returnFromCollection, filterText, opened: null);
        ShowFoot();
        Dev.Clear(variablesContent);
        // Index comes before Skip, so each entry keeps its place in Collections: the first button
        // carries 1, which OnOpenCollection can use directly.
        variablesContent.Children.Add(Collections.Index().Skip(1).Select(entry =>
        {
            var name = entry.Item.nameCollection;
            var row = Dev.Button(name, () => OnOpenCollection(entry.Index), RectLayout.Row(1, Dev.RowHeight));
            if (PendingVariables.Any(name))
                row.Children.Add(Dev.Text("changed", RectLayout.At(1, 0.5f, 100, 30, -20, 0), 19, Dev.Changed));
            return row;
        }));
    }

    private void OnOpenCollection(int index)
    {
        OnCollection = index;
        ListHead.Show(returnFromCollection, filterText, Opened);
        // The heading already names the collection, so the rows leave it out.
        Show(Collections[index].GetListVariables().OfType<VariableBase>(), collectionName: false);
    }

    private void OnChangeFilter(string value)
    {
        if (value.Length == 0 && Opened == null) AddAllCollections();
        else if (value.Length == 0) OnOpenCollection(OnCollection);
        else
        {
            // With a collection "Farm" open, typing "co" searches for "Farm:co"; with none open,
            // the typed text is the whole key.
            var key = Opened == null ? value : $"{Opened}:{value}";
            // Each match is a path cut at its first colon only, so "Farm:a:b" becomes "Farm" and
            // "a:b". The limit of 15 counts paths before the lookup, and OfType drops those for
            // which no variable is found.
            var found = SaveManager.GetPersistentVariableMatchWith(key, false).Take(Found).Select(static path => path.Split(':', 2))
                .Select(static p => SaveManager.GetPersistentVariableBase(p[0], p[1])).OfType<VariableBase>();
            Show(found, collectionName: Opened == null);
        }
    }

    private void Show(IEnumerable<VariableBase> variables, bool collectionName)
    {
        Dev.Clear(variablesContent);
        variablesContent.Children.Add(variables.Select(v => VariableUIElement.Compose(v, collectionName, ShowFoot)));
        ShowFoot();
    }

    /// <summary>
    /// Called after OnCollection has changed and whenever a row reports back, as the answer depends
    /// on both the open collection and the pending changes.
    /// </summary>
    private void ShowFoot() => FootButtons.Active = PendingVariables.Any(Opened);

    private void Save()
    {
        // Must come before the return to the list, which sets OnCollection to -1 and so makes
        // Opened null: the save would no longer be given the open collection's name. Cancel keeps
        // the same order.
        PendingVariables.Save(Opened);
        OnReturnButtonClick();
        NotifyResult("Saved. Reload the game to see it everywhere");
    }

    private void Cancel()
    {
        PendingVariables.Drop(Opened);
        OnReturnButtonClick();
    }
}
