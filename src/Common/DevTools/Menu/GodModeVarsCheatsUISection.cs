/*
 * Lists the saved variables in one of three views: all collections, the variables of one
 * collection, or the matches of a search. OnCollection and the filter text decide which view is
 * shown. Edits wait in PendingVariables until Save or Cancel is clicked, and both pass on the open
 * collection's name, or null if none is open. The footer with these two buttons is visible only
 * while changes are pending for that same name or null, so UpdateFooter has to run after each edit
 * and each change of view.
 */
namespace Fernhallow;

/// <summary>Page with all saved variables. They are grouped by collection and can be searched. All changes are saved together.</summary>
public sealed class GodModeVarsCheatsUISection : CheatsUISection
{
    private const int MaxMatches = 15;

    private readonly IReadOnlyList<Collection> Collections = SaveManager.SaveScritableFile.Collections.Collections;
    /// <summary>
    /// Index into the full list of collections, including the first one that isn't shown, or -1
    /// while no collection is open.
    /// </summary>
    private int OnCollection = -1;

    public override string name => "Variables";
    public required InputField filterText { get; init; }
    public required SceneObject variablesContent { get; init; }
    public required SceneObject returnFromCollection { get; init; }
    public required SceneObject FootButtons { get; init; }

    internal static GodModeVarsCheatsUISection Compose()
    {
        var (back, filter) = ListHeader.Compose();
        var list = DevUi.List(RectLayout.Fill(top: 54, bottom: 52));
        var drop = DevUi.Button("Drop changes", null, RectLayout.At(1, 0, 190, 42, -206, 0));
        var save = DevUi.Button("Save changes", null, RectLayout.At(1, 0, 190, 42), isMain: true);
        var section = new GodModeVarsCheatsUISection
        {
            returnFromCollection = back, filterText = filter.Get<InputField>()!, variablesContent = list.Part("Content"),
            FootButtons = Ui.Container("Foot", RectLayout.Fill(), drop, save).Hidden(),
        };
        back.Button().Clicked += section.OnReturnButtonClick;
        filter.Get<InputField>()!.Changed += section.OnChangeFilter;
        drop.Button().Clicked += section.Cancel;
        save.Button().Clicked += section.Save;
        _ = Ui.Container("Variables", RectLayout.Fill(), back, filter, list, section.FootButtons).With(section);
        return section;
    }

    private string? OpenCollection => OnCollection < 0 ? null : Collections[OnCollection].nameCollection;

    public override void Enable()
    {
        base.Enable();
        OnReturnButtonClick();
    }

    private void OnReturnButtonClick()
    {
        // Reset before the filter is cleared, because OnChangeFilter would otherwise open the old
        // collection again if clearing the text triggers it.
        OnCollection = -1;
        filterText.Value = "";
        AddAllCollections();
    }

    /// <summary>Lists all collections except for the first one, which belongs to <see cref="SaveManager"/> itself.</summary>
    private void AddAllCollections()
    {
        ListHeader.Show(returnFromCollection, filterText, opened: null);
        UpdateFooter();
        DevUi.Clear(variablesContent);
        // The index is attached before the first entry is skipped, so it stays the position in
        // Collections: the first visible row has index 1. With the two calls swapped, each row
        // would open the collection before its own.
        variablesContent.Children.Add(Collections.Index().Skip(1).Select(entry =>
        {
            var name = entry.Item.nameCollection;
            var row = DevUi.Button(name, () => OnOpenCollection(entry.Index), RectLayout.Row(1, DevUi.RowHeight));
            if (PendingVariables.Any(name))
                row.Children.Add(DevUi.Text("changed", RectLayout.At(1, 0.5f, 100, 30, -20, 0), 19, DevUi.ChangedColor));
            return row;
        }));
    }

    private void OnOpenCollection(int index)
    {
        OnCollection = index;
        ListHeader.Show(returnFromCollection, filterText, OpenCollection);
        // OfType drops entries that are null or no VariableBase, which have no row here.
        Show(Collections[index].GetListVariables().OfType<VariableBase>(), collectionName: false);
    }

    private void OnChangeFilter(string value)
    {
        if (value.Length == 0 && OpenCollection == null) AddAllCollections();
        else if (value.Length == 0) OnOpenCollection(OnCollection);
        else
        {
            // Inside an open collection the key is limited to it: typing "gold" in a collection
            // "Player" searches for "Player:gold". Without one, the typed text is used alone.
            var key = OpenCollection == null ? value : $"{OpenCollection}:{value}";
            // Each match must have the form "collection:variable". The limit of 2 splits only at
            // the first colon, so a further colon stays in the variable's name. Take comes before
            // the lookup, so at most 15 variables are fetched, and fewer rows appear if a lookup
            // gives null.
            var found = SaveManager.GetPersistentVariableMatchWith(key, false).Take(MaxMatches).Select(static path => path.Split(':', 2))
                .Select(static p => SaveManager.GetPersistentVariableBase(p[0], p[1])).OfType<VariableBase>();
            // Rows name their collection only in a search across all collections. Otherwise the
            // header already shows it.
            Show(found, collectionName: OpenCollection == null);
        }
    }

    private void Show(IEnumerable<VariableBase> variables, bool collectionName)
    {
        DevUi.Clear(variablesContent);
        // Each row gets UpdateFooter as its callback, so that the footer can follow edits without
        // rebuilding the list.
        variablesContent.Children.Add(variables.Select(v => VariableUIElement.Compose(v, collectionName, UpdateFooter)));
        UpdateFooter();
    }

    private void UpdateFooter() => FootButtons.Active = PendingVariables.Any(OpenCollection);

    private void Save()
    {
        // Must come before OnReturnButtonClick, which closes the collection: OpenCollection would
        // then be null, and the call would no longer be limited to that collection.
        PendingVariables.Save(OpenCollection);
        OnReturnButtonClick();
        NotifyResult("Saved. Reload the game to see it everywhere");
    }

    private void Cancel()
    {
        // Discards first for the same reason as in Save. The list that is built afterwards then
        // shows the "changed" marks that are still due.
        PendingVariables.Discard(OpenCollection);
        OnReturnButtonClick();
    }
}
