/*
 * Builds a developer page that lists the snapshots of the save and acts on the ones ticked.
 * Compose creates the controls, gives the section those it needs later, and then ties its private
 * methods to the buttons. Changes of filter, order or data lead to AddAllSnapshots, which empties
 * the selection and builds the rows anew. The rows report to Select, which decides what action
 * buttons show; Load, Upload and CopyToClipboard read the first entry of the selection and so need
 * it filled. While the page is enabled, a static flag in CheatsManager holds off the snapshot
 * timer.
 */
using System.Globalization;
using System.Text.Json;

namespace Fernhallow.DevTools;

/// <summary>All copies of the save: take one, go back to one, compare two, share one.</summary>
public sealed class SnapshotsCheatsUISection : CheatsUISection
{
    /// <summary>
    /// Kept in the order of ticking, not of time. CopyToClipboard depends on that: the first one
    /// ticked is the "before" side and the second the "after" side.
    /// </summary>
    private readonly List<SnapShot> _selected = [];

    private bool _onlyImportant;
    /// <summary>
    /// Starts with the same value that Compose gives the "Newest first" box; if the two differed,
    /// the first list would not match what the box shows.
    /// </summary>
    private bool _newestFirst = true;

    public override string name => "Snapshots";
    public required SceneObject snapshotsContent { get; init; }
    public required Label Count { get; init; }
    public required InputField filterText { get; init; }
    public required InputField idToDownload { get; init; }
    public required SceneObject reset { get; init; }
    public required SceneObject ElementButtons { get; init; }

    internal static SnapshotsCheatsUISection Compose()
    {
        var now = Dev.Button("Take one now", null, At(0, 0, 180), isMain: true);
        var home = Dev.Button("Back to the present", null, At(192, 0, 230));
        var count = Dev.Text("", At(640, 0, 250));
        var filter = Dev.Field("Search by name", "", null, At(0, 1, 380));
        var between = Dev.Field("0", CheatsManager.TimeToSnapshot.ToString(CultureInfo.InvariantCulture),
            static t => ReadNumber(t, static n => CheatsManager.TimeToSnapshot = n), At(140, 2, 90), ContentKind.Whole);
        // Math.Max keeps the limit at 1 or more, so typing 0 or -5 stores 1.
        var most = Dev.Field("100", CheatsManager.MaxSnapShots.ToString(CultureInfo.InvariantCulture),
            static t => ReadNumber(t, static n => CheatsManager.MaxSnapShots = Math.Max(1, n)), At(410, 2, 90), ContentKind.Whole);
        var list = Dev.List(RectLayout.Fill(top: 156, bottom: 100));
        var id = Dev.Field("Number", "", null, RectLayout.At(0, 0, 130, 42, 200, 0), ContentKind.Whole);
        var download = Dev.Button("Download", null, RectLayout.At(0, 0, 140, 42, 342, 0));
        var (load, delete) = (Dev.Button("Go there", null, Low(0), isMain: true), Dev.Button("Delete", null, Low(1)));
        var (upload, compare) = (Dev.Button("Share", null, Low(2)), Dev.Button("Copy differences", null, Low(3)));
        var section = new SnapshotsCheatsUISection
        {
            snapshotsContent = list.Part("Content"), Count = count.Label(), filterText = filter.Get<InputField>()!,
            idToDownload = id.Get<InputField>()!, reset = home,
            ElementButtons = Ui.Area("Selected", RectLayout.Fill(), load, delete, upload, compare).Hidden(),
        };
        // The buttons are made without actions because the section is itself built from some of
        // these controls. Only now is there a section whose methods they can call.
        now.Button().Clicked += section.SnapshotNow;
        home.Button().Clicked += section.GoHome;
        filter.Get<InputField>()!.Changed += _ => section.AddAllSnapshots();
        download.Button().Clicked += section.Download;
        load.Button().Clicked += section.Load;
        delete.Button().Clicked += section.Delete;
        upload.Button().Clicked += section.Upload;
        compare.Button().Clicked += section.CopyToClipboard;
        _ = Ui.Area("Snapshots", RectLayout.Fill(), now, home, count, filter,
            Dev.Check("Important only", false, on => section.Choose(ref section._onlyImportant, on), At(396, 1, 200)),
            Dev.Check("Newest first", true, on => section.Choose(ref section._newestFirst, on), At(620, 1, 200)),
            Dev.Text("One every", At(0, 2, 130)), between, Dev.Text("s, at most", At(244, 2, 160)), most, list,
            Dev.Text("Shared by somebody:", RectLayout.At(0, 0, 200, 42)), id, download, section.ElementButtons).With(section);
        return section;

        // Rows lie 50 apart and are 42 high, so row 2 sits at -100. The list's top inset of 156
        // has to grow if another row is added.
        static RectLayout At(float x, int row, float width) => RectLayout.At(0, 1, width, 42, x, -row * 50);
        static RectLayout Low(int column) => RectLayout.At(0, 0, 200, 42, column * 212, 50);
    }

    public override void Enable()
    {
        base.Enable();
        CheatsManager.disableSnapShotsTimer = true;
        AddAllSnapshots();
        if (CheatsManager.SHDB == null) NotifyResult("Redeem ñMakeTester first");
    }

    public override void Disable()
    {
        CheatsManager.disableSnapShotsTimer = false;
        base.Disable();
    }

    /// <summary>What differs between two copies, or between one and the present save, by collection.</summary>
    internal static string Compare(string before, string after)
    {
        // A variable missing from the earlier save counts as having held its default. With a
        // default of "0", absent before and "5" now gives val1 "0" and val2 "5", while absent
        // before and "0" now is left out. Ids for which SaveManager has no variable are dropped.
        var (then, now) = (Values(before), Values(after));
        var groups = now.Select(
            v => (Variable: SaveManager.GetPersistentVariableBase(v.Key), New: v.Value, Old: then.GetValueOrDefault(v.Key)))
            .Where(static v => v.Variable != null && v.New != (v.Old ?? v.Variable.defaultValue))
            .GroupBy(static v => v.Variable!.nameCollection)
            .Select(static g => new
            {
                collection = g.Key,
                variables = g.Select(static v => new
                {
                    idVar = v.Variable!.IdVariable, name = v.Variable.nameVariable, val1 = v.Old ?? v.Variable.defaultValue, val2 = v.New,
                    overValue = (string?)null, included = true,
                }),
                GroupIncluded = true,
            });
        // The query runs only here, while it is written out. The property names of the anonymous
        // types become the JSON keys, so renaming one changes the copied text.
        return JsonSerializer.Serialize(groups);
    }

    /// <summary>
    /// The flag is static and outlives the section. Clearing it here too lets the timer go on even
    /// if the section is destroyed without Disable having run.
    /// </summary>
    protected override void OnDestroyed() => CheatsManager.disableSnapShotsTimer = false;

    /// <summary>
    /// ToDictionary throws on a repeated id, so a variable may stand only once in a save text. A
    /// null value is read as "", which keeps it apart from a variable that is absent.
    /// </summary>
    private static Dictionary<Guid, string> Values(string save) =>
        SaveDocument.Read(save, []).ToDictionary(static v => v.IdVariable, static v => v.value ?? "");

    /// <summary>
    /// Text that is no whole number within the range of int, such as an emptied field, leaves the
    /// setting as it was.
    /// </summary>
    private static void ReadNumber(string text, Action<int> set)
    {
        if (int.TryParse(text, CultureInfo.InvariantCulture, out var number)) set(number);
    }

    /// <summary>
    /// Takes the field by reference so that both boxes can share it. The value has to be stored
    /// before the rebuild, which reads it.
    /// </summary>
    private void Choose(ref bool setting, bool value)
    {
        setting = value;
        AddAllSnapshots();
    }

    private void AddAllSnapshots()
    {
        // The selection goes first: after Delete, for example, a kept entry would point to a
        // snapshot that is no longer listed. With nothing selected, the action buttons have to go
        // as well.
        _selected.Clear();
        ElementButtons.Active = false;
        reset.Active = Preferences.Has("SnapShotOriginal");
        Count.Text = $"Snapshots: {CheatsManager.GetSnapshotsCount()}";
        Dev.Clear(snapshotsContent);
        // The search is case-sensitive: "boss" does not find "Boss".
        var shown = CheatsManager.GetAllSnapShots()
            .Where(s => (!_onlyImportant || s.important) && s.name.Contains(filterText.Value, StringComparison.Ordinal));
        // Nothing here sorts by timestamp; the order rests on GetAllSnapShots giving the oldest
        // first.
        if (_newestFirst) shown = shown.Reverse();
        snapshotsContent.Children.Add(shown.Select(s => SnapshotUIElement.Compose(s, on => Select(s, on))));
    }

    private void Select(SnapShot snapshot, bool isOn)
    {
        // Removing before adding keeps a snapshot from being listed twice, which would make one
        // snapshot count as two below.
        _selected.Remove(snapshot);
        if (isOn) _selected.Add(snapshot);
        ElementButtons.Active = _selected.Count > 0;
        // The indexes follow the order in which Compose passes the buttons to Ui.Area: 0 goes
        // there, 1 deletes, 2 shares, 3 copies differences. Sharing needs exactly one snapshot
        // whose idServer is still -1, and comparing takes one or two. Deleting works for any
        // number, so it has no condition of its own.
        var buttons = ElementButtons.Children;
        (buttons[0].Active, buttons[2].Active) = (_selected.Count == 1, _selected is [{ idServer: -1 }]);
        buttons[3].Active = _selected.Count <= 2;
    }

    private void SnapshotNow()
    {
        CheatsManager.MakeSnapshot(CheatsManager.SnapShotDB.TypeSH.demand);
        AddAllSnapshots();
    }

    private void GoHome() => Zelt.CheatsManager?.RestoreSnapshot(Preferences.GetText("SnapShotOriginal"));

    private void Load() => Zelt.CheatsManager?.RestoreSnapshot(_selected[0]);

    private void Delete()
    {
        // The rebuild must wait until the loop is over, because AddAllSnapshots clears _selected
        // and changing a list during foreach throws.
        foreach (var snapshot in _selected) CheatsManager.RemoveSnapshot(snapshot);
        AddAllSnapshots();
    }

    private void CopyToClipboard()
    {
        // With a single snapshot ticked, the "after" side is a backup made of the present save.
        var after = _selected.Count == 2 ? _selected[1].GetJSON() : SaveManager.MakeBackup();
        App.Clipboard = Compare(_selected[0].GetJSON() ?? "", after ?? "");
        NotifyResult("Copied to clipboard");
    }

    private void Download()
    {
        if (!int.TryParse(idToDownload.Value, CultureInfo.InvariantCulture, out var id)) return;
        if (CheatsManager.SHDB?.ExistServerSnapshot(id) is { } known)
        {
            NotifyResult($"The snapshot {id} already exist with the name {known.name}");
            return;
        }
        NotifyResult("Downloading...");
        Listening? success = null;
        Listening? failure = null;
        // Both listeners are in place before the request starts, so even an immediate answer is
        // heard. Either outcome disposes both; otherwise each later download would report once
        // more for every earlier one.
        success = Listen(() => CheatsManager.OnDownloadSetSuccess += Done, () => CheatsManager.OnDownloadSetSuccess -= Done);
        failure = Listen(() => CheatsManager.OnDownloadSetFail += Failed, () => CheatsManager.OnDownloadSetFail -= Failed);
        Zelt.CheatsManager?.DownloadSnapshot(idToDownload.Value);

        void End(string result)
        {
            success?.Dispose();
            failure?.Dispose();
            AddAllSnapshots();
            NotifyResult(result);
        }

        void Done() => End("The snapshot was downloaded successfully");
        void Failed() => End("Failed to download snapshot");
    }

    private void Upload()
    {
        // Held in a local because the selection may have changed or been emptied by the time the
        // answer comes.
        var snapshot = _selected[0];
        NotifyResult("Uploading...");
        List<Listening> all = [];
        all.Add(Listen(() => CheatsManager.OnUploadSetSuccess += Done, () => CheatsManager.OnUploadSetSuccess -= Done));
        all.Add(Listen(() => CheatsManager.OnUploadSetFail += Failed, () => CheatsManager.OnUploadSetFail -= Failed));
        Zelt.CheatsManager?.UploadSnapshot(snapshot);

        void End(string result)
        {
            foreach (var listening in all) listening.Dispose();
            AddAllSnapshots();
            NotifyResult(result);
        }

        void Done(int id)
        {
            (snapshot.idServer, snapshot.important) = (id, true);
            // Must follow the assignment above, so that the number and the important mark are
            // stored. With an idServer other than -1, Select no longer offers to share this
            // snapshot.
            CheatsManager.SaveDB();
            End($"The snapshot was uploaded successfully. Snapshot server ID: {id}");
        }

        void Failed() => End("Failed to upload snapshot");
    }
}
