/*
 * Builds one row of the snapshot list and handles what the tester does in it. Expanding the row
 * ticks its checkbox, and the checkbox tells the page through the callback given to Compose, so
 * opening and selecting go together. The expanded panel switches between a reading view and an
 * editing view. Edits go straight into the SnapShot object, after which the database is saved and
 * the row's own labels are updated, without a rebuild of the page's list.
 */
using System.Globalization;

namespace Fernhallow;

/// <summary>Row of a snapshot. The expanded row shows the snapshot's origin and lets the tester rename it.</summary>
public sealed class SnapshotUIElement : ExpandableRow
{
    /// <summary>
    /// Indexed by the number of the snapshot's type, so the order must follow TypeSH, just like the
    /// toggles in SnapshotCheatsUISection.OnCreated.
    /// </summary>
    private static readonly (string Name, Color Color)[] _kinds =
    [
        ("Automatic", new Color(0, 1, 1)), ("Event", new Color(1, 0, 0)), ("Local", Color.Black),
        ("Downloaded", new Color(0, 1, 0)), ("Imported", new Color(1, 0, 1)),
    ];

    public required SnapShot snapShot { get; init; }
    public required Toggle selected { get; init; }
    public required Label title { get; init; }
    public required Label description { get; init; }
    public required InputField titleEditor { get; init; }
    public required InputField descriptionEditor { get; init; }
    public required SceneObject Edit { get; init; }
    public required SceneObject Editing { get; init; }

    internal static SceneObject Compose(SnapShot snapshot, Action<bool> onSelected)
    {
        SnapshotUIElement row = null!; // set below, before any button can call it
        var check = DevUi.Checkbox("", false, onSelected, RectLayout.At(0, 1, 34, 34, 12, -14));
        // Marks the snapshot whose file name is stored as the restored one; its name is drawn in a
        // bright colour.
        var wasRestored = Preferences.GetText("SnapShotRestores") == snapshot.Filename;
        var title = wasRestored ? DevUi.BrightText(snapshot.Name, At(92, 330), new Color(1, 0.92156863f, 0.015686275f), 21)
            : DevUi.Text(snapshot.Name, At(92, 330), weight: FontWeight.Bold);
        var about = DevUi.Text(snapshot.Description, Line(0, 14, 640), 19);
        var (name, descriptionField) =
            (DevUi.Field("Name", "", null, Line(0, 14, 300)), DevUi.Field("Description", "", null, Line(0, 322, 300)));
        // Leaves out an unknown author or system, so no stray commas appear: without an author,
        // the line reads like "version 3, Linux".
        var origin = string.Join(", ", ((string?[])[snapshot.Author, "version " + snapshot.Version, snapshot.OS])
            .Where(static s => !string.IsNullOrEmpty(s)));
        // These lambdas look up row when they are clicked, by which time it is set. Passing
        // row.OnEdit directly would fail here, because row is still null.
        var edit = DevUi.Button("Edit", () => row.OnEdit(), Line(0, 764, 120));
        var editing = Ui.Container("Editing", RectLayout.Fill(), name, descriptionField,
            DevUi.Button("Save", () => row.OnSave(), Line(0, 634, 120), isMain: true),
            DevUi.Button("Cancel", () => row.OnCancel(), Line(0, 764, 120))).Hidden();
        row = new SnapshotUIElement
        {
            snapShot = snapshot, selected = check.Get<Toggle>()!, title = title.Label(), description = about.Label(),
            titleEditor = name.Get<InputField>()!, descriptionEditor = descriptionField.Get<InputField>()!, Edit = edit, Editing = editing,
            PanelHeight = 96, Panel = CreatePanel(about, edit, editing, DevUi.Text(origin, Line(1, 14, 860), 18, DevUi.DisabledTint)),
        };
        // A type number outside the table takes the nearest entry, so 7 is shown as the last kind
        // instead of throwing.
        var (kind, color) = _kinds[Math.Clamp((int)snapshot.Type, 0, _kinds.Length - 1)];
        // Server ids start at 0. Below that, the column stays blank.
        var isShared = snapshot.IDServer >= 0;
        return row.Compose(check, title, DevUi.Text(Text(snapshot.Branch), At(54, 36), 18, DevUi.DisabledTint),
            DevUi.Text(isShared ? Text(snapshot.IDServer) : "", At(436, 90), 18, DevUi.Accent), DevUi.BrightText(kind, At(530, 120), color),
            DevUi.Text(snapshot.Timestamp.ToString("yyyy-MM-dd HH:mm", CultureInfo.InvariantCulture), At(654, 170), 18),
            Star(snapshot.Important, row.OnImportantChanged));

        static string Text(int number) => number.ToString(CultureInfo.InvariantCulture);
        static RectLayout At(float x, float width) => RectLayout.At(0, 1, width, 30, x, -16);
        static RectLayout Line(int line, float x, float width) => RectLayout.At(0, 1, width, 40, x, -line * 46);
    }

    /// <summary>Expands the row and selects the snapshot. The snapshot stays selected until the row is collapsed.</summary>
    public override void OpenOption()
    {
        base.OpenOption();
        selected.Value = true;
    }

    /// <summary>
    /// Unticking the checkbox makes the page drop the snapshot from its selection.
    /// </summary>
    public override void CloseOption()
    {
        base.CloseOption();
        selected.Value = false;
    }

    public void OnEdit() => ShowEditors(true);

    public void OnCancel() => ShowEditors(false);

    public void OnSave()
    {
        (snapShot.Name, snapShot.Description) = (titleEditor.Value, descriptionEditor.Value);
        (title.Text, description.Text) = (snapShot.Name, snapShot.Description);
        // The snapshot already holds the new texts here, so OnCancel, which refills the editors
        // from the snapshot, only closes them and loses nothing.
        CheatsManager.SaveDB();
        OnCancel();
    }

    public void OnImportantChanged(bool value)
    {
        snapShot.Important = value;
        CheatsManager.SaveDB();
    }

    /// <summary>
    /// Runs for opening and closing alike, so the row comes back in the reading view and edits that
    /// were not saved are dropped.
    /// </summary>
    protected override void Expand(bool isOpen)
    {
        base.Expand(isOpen);
        OnCancel();
    }

    private static SceneObject Star(bool isOn, Action<bool> changed)
    {
        var toggle = new Toggle { Value = isOn };
        // Attached after the value is set, so that building a row for an important snapshot
        // doesn't save the database.
        toggle.Changed += changed;
        var off = Ui.Image("icon-star", RectLayout.Center(28, 28)).Named("Unmark");
        off.Get<Image>()!.Tint = new Color(0.5f, 0.55f, 0.65f, 0.35f);
        return new SceneObject("important")
        {
            Rect = RectLayout.At(1, 1, 40, 40, -16, -11), Components = { new Image { Tint = Color.Clear }, toggle },
            Children = { Ui.Image("icon-star", RectLayout.Center(28, 28)).Named("Mark"), off },
        };
    }

    /// <summary>
    /// Refills the editors in both directions: editing starts from the stored texts, and cancelling
    /// discards what was typed. The description and the editors occupy the same place, so only one
    /// of them may be visible.
    /// </summary>
    private void ShowEditors(bool isEdited)
    {
        (titleEditor.Value, descriptionEditor.Value) = (snapShot.Name, snapShot.Description);
        (Editing.Active, Edit.Active, description.Owner.Active) = (isEdited, !isEdited, !isEdited);
    }
}
