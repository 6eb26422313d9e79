/*
 * Shows the stored snapshots of the save with filters, and acts on those that are ticked. Compose
 * builds the controls; a change of filter, kind or order leads to AddAllSnapshots, which rebuilds
 * the rows and drops the selection. Ticking a row calls Select, and ShowButtons then offers what
 * fits the number ticked. Download and Upload subscribe to static events of CheatsManager, start
 * the transfer and finish in End, which unsubscribes and shows the result.
 */
using System.Globalization;
using System.Text.Json;

namespace Fernhallow.DevTools;

/// <summary>All copies of the save: take one, go back to one, compare two, share one.</summary>
public sealed class SnapshotCheatsUISection : CheatsUISection
{
    /// <summary>
    /// In the order of ticking, which decides what CopyToClipboard takes as before and after.
    /// </summary>
    private readonly List<SnapShot> selectedSnapshots = [];

    /// <summary>The kinds that are shown, a bit for each.</summary>
    private int sortType = 31;
    /// <summary>
    /// True turns the stored order around, which is what the box "Newest first" stands for.
    /// </summary>
    private bool sortOrder = true;
    private bool _onlyImportant;

    public override string name => "Snapshots";
    public required SceneObject snapshotsContent { get; init; }
    public required SceneObject List { get; init; }
    public required Label totalSnapshots { get; init; }
    public required InputField filter { get; init; }
    public required InputField idToDownload { get; init; }
    public required SceneObject reset { get; init; }
    public required SceneObject ElementButtons { get; init; }
    public required SceneObject UploadButtons { get; init; }
    public required SceneObject Settings { get; init; }
    public required SceneObject checks { get; init; }
    public required WarningLogic Warning { get; init; }

    internal static SnapshotCheatsUISection Compose()
    {
        SnapshotCheatsUISection section = null!; // its buttons call it once it is there
        var count = Dev.Text("", At(600, 0, 200));
        var filter = Dev.Filter("Search by name", At(0, 1, 480));
        var between = Dev.Field(
            "0", "", static t => ReadNumber(t, static n => CheatsManager.TimeToSnapshot = n), At(130, 2, 90), ContentKind.Whole);
        var most = Dev.Field(
            "100", "", static t => ReadNumber(t, static n => CheatsManager.MaxSnapShots = n), At(360, 2, 90), ContentKind.Whole);
        between.Get<InputField>()!.SetQuietly(Text(CheatsManager.TimeToSnapshot));
        most.Get<InputField>()!.SetQuietly(Text(CheatsManager.MaxSnapShots));
        var id = Dev.Field("Number", "", null, Low(212, 118), ContentKind.Whole);
        var home = Dev.Button("Back to the present", () => section.GoHome(), At(192, 0, 230));
        var (list, warning) = (Dev.List(default), WarningLogic.Compose());
        section = new SnapshotCheatsUISection
        {
            List = list, snapshotsContent = list.Part("Content"), totalSnapshots = count.Label(), filter = filter.Get<InputField>()!,
            idToDownload = id.Get<InputField>()!, reset = home, Warning = warning,
            ElementButtons = Ui.Area("Selected", RectLayout.Fill(),
                Dev.Button("Go there", () => section.Load(), Low(0, 200), isMain: true),
                Dev.Button("Delete", () => section.Delete(), Low(212, 200)),
                Dev.Button("Share", () => section.Upload(), Low(424, 200)),
                Dev.Button("Copy differences", () => section.CopyToClipboard(), Low(636, 200))).Hidden(),
            UploadButtons = Ui.Area("Shared", RectLayout.Fill(), Dev.Text("Shared by somebody:", Low(0, 200)), id,
                Dev.Button("Download", () => section.Download(), Low(342, 140))),
            Settings = Ui.Area("Settings", RectLayout.Fill(), Dev.Text("One every", At(0, 2, 130)), between,
                Dev.Text("s, at most", At(232, 2, 120)), most,
                Dev.Button("Kinds", () => section.Unfold(section.checks), At(480, 2, 120))).Hidden(),
            checks = Ui.Area("Kinds", RectLayout.Fill(), ((string[])["Automatic", "Event", "Local", "Imported", "Downloaded"])
                .Zip((int[])[1, 2, 4, 16, 8], (text, bit) => (text, bit)).Select((kind, i) => Dev.Check(kind.text, true,
                    on => section.Choose(() => section.sortType = on ? section.sortType | kind.bit : section.sortType & ~kind.bit),
                    At(i * 176, 3, 170)))).Hidden(),
        };
        section.filter.Changed += _ => section.AddAllSnapshots();
        _ = Ui.Area("Snapshots", RectLayout.Fill(), Dev.Button("Take one now", () => section.SnapshotNow(), At(0, 0, 180), isMain: true),
            home, count, Dev.Button("Settings", () => section.Unfold(section.Settings), At(780, 0, 120)), filter,
            Dev.Check("Important only", false, on => section.Choose(() => section._onlyImportant = on), At(500, 1, 190)),
            Dev.Check("Newest first", true, on => section.Choose(() => section.sortOrder = on), At(710, 1, 190)),
            section.Settings, section.checks, list, section.UploadButtons, section.ElementButtons, warning.Owner).With(section);
        // Settings and kinds start hidden, so the list gets its full height here.
        section.MakeRoom();
        return section;

        static string Text(int number) => number.ToString(CultureInfo.InvariantCulture);
        // Places from the top left in rows 50 apart: row 2 lies 100 below the top. Low places
        // along the bottom edge instead.
        static RectLayout At(float x, int row, float width) => RectLayout.At(0, 1, width, 42, x, -row * 50);
        static RectLayout Low(float x, float width) => RectLayout.At(0, 0, width, 42, x, 0);
    }

    public override void Enable()
    {
        base.Enable();
        // Holds back the snapshots taken by timer while this section is open. The flag is static,
        // so Disable has to lift it again.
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
    internal static IReadOnlyList<snapComparison> Compare(string before, string after)
    {
        // Goes through the values of the later copy. One that is missing in the earlier copy is
        // compared with the variable's default: with a default of "0", a new "5" is listed as 0 to
        // 5, and a new "0" is not listed. Ids without a known variable are left out.
        var then = Values(before);
        return
        [
            .. from now in Values(after)
               let variable = SaveManager.GetPersistentVariableBase(now.Key)
               where variable != null
               let old = then.GetValueOrDefault(now.Key) ?? variable.DefaultValue
               where now.Value != old
               group new varList(variable, old, now.Value, overValue: null) by variable.NameCollection into changes
               select new snapComparison(changes.Key, [.. changes]),
        ];
    }

    /// <summary>
    /// The section may be destroyed while open; the static flag would then stay set.
    /// </summary>
    protected override void OnDestroyed() => CheatsManager.disableSnapShotsTimer = false;

    /// <summary>
    /// A null value counts as an empty text. An id may occur only once in a save, or ToDictionary
    /// throws.
    /// </summary>
    private static Dictionary<Guid, string> Values(string save) =>
        SaveDocument.Read(save, []).ToDictionary(static v => v.IdVariable, static v => v.value ?? "");

    private static void ReadNumber(string text, Action<int> set)
    {
        // Text that is no whole number, such as an emptied field, leaves the setting as it was.
        if (int.TryParse(text, CultureInfo.InvariantCulture, out var number)) set(number);
    }

    /// <summary>The kinds are a part of the settings and go with them.</summary>
    private void Unfold(SceneObject area)
    {
        area.Active = !area.Active;
        if (!Settings.Active) checks.Active = false;
        MakeRoom();
    }

    /// <summary>
    /// The two fixed rows need 104, and each open row of settings or kinds 50 more: with both open
    /// the list starts at 204. The 52 below are for the bottom buttons.
    /// </summary>
    private void MakeRoom() =>
        List.Rect = RectLayout.Fill(top: 104 + (Settings.Active ? 50 : 0) + (checks.Active ? 50 : 0), bottom: 52);

    private void Choose(Action set)
    {
        set();
        // The filter fields are read while the list is built, so they have to be set before.
        AddAllSnapshots();
    }

    private void AddAllSnapshots()
    {
        // The new rows start unticked, so a selection kept from before would no longer match what
        // is seen.
        selectedSnapshots.Clear();
        ShowButtons();
        // There is a way back only while the name of the player's own save is remembered.
        reset.Active = Preferences.Has("SnapShotOriginal");
        // Counts all the snapshots, not just those that pass the filters.
        totalSnapshots.Text = $"Snapshots: {CheatsManager.GetSnapshotsCount()}";
        Dev.Clear(snapshotsContent);
        // A snapshot's type is the number of its bit in sortType. With Downloaded (8) switched
        // off, 31 becomes 23; for type 3, 23 >> 3 is 2, and 2 & 1 is 0, so it is hidden. The
        // search by name heeds upper and lower case.
        var shown = CheatsManager.GetAllSnapShots().Where(s => (sortType >> (int)s.Type & 1) != 0 && (!_onlyImportant || s.Important)
            && s.Name.Contains(filter.Value, StringComparison.Ordinal));
        if (sortOrder) shown = shown.Reverse();
        snapshotsContent.Children.Add(shown.Select(s => SnapshotUIElement.Compose(s, on => Select(s, on))));
    }

    private void Select(SnapShot snapshot, bool isOn)
    {
        // Removed first in either case, so a snapshot can't be in the list twice, and one ticked
        // again moves to the end.
        selectedSnapshots.Remove(snapshot);
        if (isOn) selectedSnapshots.Add(snapshot);
        ShowButtons();
    }

    private void ShowButtons()
    {
        var count = selectedSnapshots.Count;
        (ElementButtons.Active, UploadButtons.Active) = (count > 0, count == 0);
        // The places follow the order in Compose: go there, delete, share, copy differences. With
        // two ticked, only Delete and Copy differences remain; Share needs a single one whose
        // IDServer is still -1.
        var buttons = ElementButtons.Children;
        (buttons[0].Active, buttons[2].Active, buttons[3].Active) = (count == 1, selectedSnapshots is [{ IDServer: -1 }], count <= 2);
    }

    private void SnapshotNow()
    {
        CheatsManager.MakeSnapshot(CheatsManager.SnapShotDB.TypeSH.demand);
        AddAllSnapshots();
    }

    private void GoHome() => Zelt.CheatsManager?.RestoreSnapshot(Preferences.GetText("SnapShotOriginal"));

    /// <summary>
    /// Relies on ShowButtons, which offers this button only with exactly one ticked.
    /// </summary>
    private void Load() => Zelt.CheatsManager?.RestoreSnapshot(selectedSnapshots[0]);

    private void Delete()
    {
        // Only the player's own save is asked about; other snapshots are deleted at once.
        if (!selectedSnapshots.Exists(static s => s.Filename == Preferences.GetText("SnapShotOriginal")))
        {
            DeleteSelected();
            return;
        }
        Warning.SetTexts("One of them is your own save, to which you can go back. Delete it for good?", "Delete", "Keep");
        Warning.SetCallBacks(DeleteSelected);
        Warning.ShowWarning();
    }

    private void DeleteSelected()
    {
        foreach (var snapshot in selectedSnapshots) CheatsManager.RemoveSnapshot(snapshot);
        // Only after the loop, because it empties the very list that is being gone through.
        AddAllSnapshots();
    }

    private void CopyToClipboard()
    {
        SaveManager.Serialize(); // or the present save would lack the last seconds
        // With two ticked, the first is before and the second after. With one, it is compared with
        // the present save.
        var after = selectedSnapshots.Count == 2 ? selectedSnapshots[1].GetJSON() : SaveManager.MakeBackup();
        App.Clipboard = JsonSerializer.Serialize(Compare(selectedSnapshots[0].GetJSON() ?? "", after ?? ""));
        Warn("Copied to clipboard", "OK");
    }

    private void Warn(string text, string button = "")
    {
        // Closes the message shown before, so that "Downloading..." gives way to the result.
        Warning.CloseWarning();
        Warning.SetTexts(text, button);
        Warning.ShowWarning();
    }

    private void Download()
    {
        if (!int.TryParse(idToDownload.Value, CultureInfo.InvariantCulture, out var id)) return;
        // A number that is already in the database is not fetched again; its name is shown
        // instead.
        if (CheatsManager.SHDB?.ExistServerSnapshot(id) is { } known)
        {
            Warn($"The snapshot {id} already exist with the name {known.Name}", "Ok");
            return;
        }
        Warn("Downloading...");
        List<Listening> all = [];
        // Both are subscribed before the download starts, so that even an immediate answer is
        // heard. Whichever comes first ends both.
        all.Add(Listen(() => CheatsManager.OnDownloadSetSuccess += Done, () => CheatsManager.OnDownloadSetSuccess -= Done));
        all.Add(Listen(() => CheatsManager.OnDownloadSetFail += Failed, () => CheatsManager.OnDownloadSetFail -= Failed));
        Zelt.CheatsManager?.DownloadSnapshot(idToDownload.Value);

        void Done() => End(all, "The snapshot was downloaded successfully");
        void Failed() => End(all, "Failed to download snapshot");
    }

    private void Upload()
    {
        var snapshot = selectedSnapshots[0];
        // Without the snapshot's text there is nothing to send, so it ends before anything is
        // subscribed.
        if (snapshot.GetJSON() is not { } text)
        {
            Warn("Failed to upload snapshot", "OK");
            return;
        }
        Warn("Uploading...");
        List<Listening> all = [];
        // CheatsManager may answer as an upload or as an update, each with success or failure, so
        // all four are listened to and the first answer ends them all.
        all.Add(Listen(() => CheatsManager.OnUploadSetSuccess += Done, () => CheatsManager.OnUploadSetSuccess -= Done));
        all.Add(Listen(() => CheatsManager.OnUploadSetFail += Failed, () => CheatsManager.OnUploadSetFail -= Failed));
        all.Add(Listen(() => CheatsManager.OnUpdateSetSuccess += Updated, () => CheatsManager.OnUpdateSetSuccess -= Updated));
        all.Add(Listen(() => CheatsManager.OnUpdateSetFail += NotUpdated, () => CheatsManager.OnUpdateSetFail -= NotUpdated));
        Zelt.CheatsManager?.UploadSnapshot(snapshot, text);

        // The number from the server replaces the -1, so Share is no longer offered for this
        // snapshot. SaveDB has to follow, as the two values are only changed in memory before it.
        void Done(int id)
        {
            (snapshot.IDServer, snapshot.Important) = (id, true);
            CheatsManager.SaveDB();
            End(all, $"The snapshot was uploaded successfully\nSnapshot server ID: {id}");
        }

        void Failed() => End(all, "Failed to upload snapshot");
        void Updated() => End(all, "The snapshot was updated successfully");
        void NotUpdated() => End(all, "Failed to update snapshot");
    }

    private void End(List<Listening> heard, string result)
    {
        // The events are static: handlers left behind would answer the next transfer as well and
        // report it twice.
        foreach (var listening in heard) listening.Dispose();
        AddAllSnapshots();
        Warn(result, "OK");
    }
}
