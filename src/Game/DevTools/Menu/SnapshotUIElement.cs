/*
 * Builds the list row of one snapshot: a box to select it, its name in an editable field, its
 * numbers, kind and time, and a box that marks it important. Selecting is passed on to the caller,
 * while changes of name and importance are written to the snapshot itself and kept with
 * CheatsManager.SaveDB.
 */
using System.Globalization;

namespace Fernhallow.DevTools;

/// <summary>A copy of the save in the list. Its name can be changed in place.</summary>
public sealed class SnapshotUIElement : Component
{
    /// <summary>
    /// The position is the snapshot's type number. Compose clamps it, so a type of 7 would show as
    /// the last kind and -1 as the first.
    /// </summary>
    private static readonly (string Name, Color Color)[] _kinds =
    [
        ("Automatic", Color.Hex("#007F86")), ("Event", Color.Hex("#B3261E")), ("Local", Dev.Ink),
        ("Downloaded", Color.Hex("#1B7F2A")), ("Imported", Color.Hex("#9A1F9A")),
    ];

    public required SnapShot snapShot { get; init; }

    internal static SceneObject Compose(SnapShot snapshot, Action<bool> selected)
    {
        // Made before the controls, since their handlers are methods of it.
        var row = new SnapshotUIElement { snapShot = snapshot };
        var (kind, color) = _kinds[Math.Clamp(snapshot.type, 0, _kinds.Length - 1)];
        var title = Dev.Field("Name", snapshot.name, row.Rename, RectLayout.At(0, 0.5f, 330, 38, 92, 0));
        // The snapshot whose file is noted under this key stands out by its colour.
        if (Preferences.GetText("SnapShotRestores") == snapshot.file) title.Get<Image>()!.Tint = Color.Hex("#FFE9A8");
        return Dev.Row(Dev.RowHeight,
            Dev.Check("", false, selected, RectLayout.At(0, 0.5f, 34, 34, 12, 0)),
            Dev.Text(snapshot.branch.ToString(CultureInfo.InvariantCulture), RectLayout.At(0, 0.5f, 36, 30, 54, 0), 18, Dev.Faint), title,
            Dev.Text(snapshot.idServer >= 0 ? snapshot.idServer.ToString(CultureInfo.InvariantCulture) : "",
                RectLayout.At(0, 0.5f, 90, 30, 436, 0), 18, Dev.Accent),
            Dev.Text(kind, RectLayout.At(0, 0.5f, 120, 30, 530, 0), 18, color),
            Dev.Text(snapshot.Timestamp.ToString("yyyy-MM-dd HH:mm", CultureInfo.InvariantCulture),
                RectLayout.At(0, 0.5f, 170, 30, 654, 0), 18),
            Dev.Check("", snapshot.important, row.OnImportantChanged, RectLayout.At(1, 0.5f, 34, 34, -20, 0))).With(row);
    }

    public void OnImportantChanged(bool value)
    {
        snapShot.important = value;
        CheatsManager.SaveDB();
    }

    private void Rename(string name)
    {
        snapShot.name = name;
        // The list isn't rebuilt, so the row stays even if the new name no longer fits the search.
        CheatsManager.SaveDB();
    }
}
