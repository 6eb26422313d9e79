/*
 * Lists the snapshots that pass the filters and runs actions on the selected ones. AddAllSnapshots
 * rebuilds the rows and empties the selection; each new row reports its checkbox to Select, and
 * ShowButtons then decides which actions are on offer. Load and Upload depend on that, since they
 * take the first selected snapshot without checking that there is one. Downloads and uploads are
 * answered through static events, to which the page listens for one request only, until
 * ShowOutcome ends the subscriptions. A static flag keeps the snapshot timer off while the page is
 * enabled.
 */
using System.Globalization;
using System.Text.Json;
using TypeSH = Fernhallow.CheatsManager.SnapShotDB.TypeSH;

namespace Fernhallow;

/// <summary>Page for snapshots, which are copies of the save. Testers can take, restore, compare and share them.</summary>
public sealed class SnapshotCheatsUISection : CheatsUISection
{
    /// <summary>
    /// Kept in the order of selection, because CopyToClipboard takes the first as the state before
    /// and the second as the state after.
    /// </summary>
    private readonly List<SnapShot> selectedSnapshots = [];

    /// <summary>Types of the snapshots that are shown, with one bit for each type.</summary>
    private int sortType = 31;
    /// <summary>
    /// True reverses the order in which CheatsManager lists the snapshots. The start value has to
    /// agree with the "Newest first" checkbox, which is composed as checked.
    /// </summary>
    private bool sortOrder = true;

    public override string name => "Snapshots";
    public required SceneObject snapshotsContent { get; init; }
    public required SceneObject List { get; init; }
    public required WarningLogic Warning { get; init; }
    public required Label totalSnapshots { get; init; }
    public required Button snapshotNow { get; init; }
    public required Button reset { get; init; }

    /// <summary>Buttons for the selected snapshots.</summary>
    public required SceneObject ElementButtons { get; init; }
    public required Button load { get; init; }
    public required Button delete { get; init; }
    public required Button upload { get; init; }
    public required Button copyToClipboard { get; init; }

    /// <summary>Despite the name, controls for downloading a snapshot. They are visible while no snapshot is selected.</summary>
    public required SceneObject UploadButtons { get; init; }
    public required InputField idToDownload { get; init; }
    public required Button download { get; init; }

    /// <summary>Controls for the number of snapshots and the time between them.</summary>
    public required SceneObject Settings { get; init; }
    public required Button unfoldSettings { get; init; }
    public required InputField autoSnapshotTime { get; init; }
    public required InputField maxSnapshotsNumber { get; init; }

    /// <summary>Checkboxes for the types of snapshots that are shown.</summary>
    public required SceneObject checks { get; init; }
    public required Button unfoldFilters { get; init; }
    public required Toggle timeToggle { get; init; }
    public required Toggle eventToggle { get; init; }
    public required Toggle demandToggle { get; init; }
    public required Toggle onlineToggle { get; init; }
    public required Toggle backupToggle { get; init; }

    public required InputField filter { get; init; }
    public required Toggle important { get; init; }
    public required Toggle sort { get; init; }

    public override void Enable()
    {
        base.Enable();
        CheatsManager.disableSnapShotsTimer = true;
        autoSnapshotTime.SetQuietly(Numbers.Format(CheatsManager.TimeToSnapshot));
        maxSnapshotsNumber.SetQuietly(Numbers.Format(CheatsManager.MaxSnapShots));
        FitList();
        AddAllSnapshots();
        if (CheatsManager.SHDB == null) NotifyResult("Redeem ñMakeTester first");
    }

    public override void Disable()
    {
        CheatsManager.disableSnapShotsTimer = false;
        base.Disable();
    }

    /// <summary>Returns all variables that differ between two saves, grouped by collection.</summary>
    internal static IReadOnlyList<snapComparison> Compare(string before, string after)
    {
        // A variable that the earlier save lacks counts as having its default value. With a
        // default of "0", a later "0" is left out, while a later "3" is listed as a change from
        // "0" to "3". Ids for which SaveManager has no variable are skipped.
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

    protected override void OnCreated()
    {
        base.OnCreated();
        snapshotNow.Clicked += SnapshotNow;
        reset.Clicked += RestoreOriginal;
        load.Clicked += Load;
        delete.Clicked += Delete;
        upload.Clicked += Upload;
        copyToClipboard.Clicked += CopyToClipboard;
        download.Clicked += Download;
        unfoldSettings.Clicked += () => TogglePanel(Settings);
        unfoldFilters.Clicked += () => TogglePanel(checks);
        // Typing takes effect at once, as there is no button to confirm these two settings.
        autoSnapshotTime.Changed += static text => ReadNumber(text, static n => CheatsManager.TimeToSnapshot = n);
        maxSnapshotsNumber.Changed += static text => ReadNumber(text, static n => CheatsManager.MaxSnapShots = n);
        filter.Changed += _ => AddAllSnapshots();
        important.Changed += _ => AddAllSnapshots();
        sort.Changed += on => SetAndReload(() => sortOrder = on);
        // The position in this array is the number of the type and of its bit in sortType, so the
        // order must follow the numbers of TypeSH and not the order on the page. Switching off
        // eventToggle, at position 1, turns 31 into 31 & ~2 = 29.
        foreach (var (type, toggle) in ((Toggle[])[timeToggle, eventToggle, demandToggle, onlineToggle, backupToggle]).Index())
            toggle.Changed += on => SetAndReload(() => sortType = on ? sortType | (1 << type) : sortType & ~(1 << type));
    }

    /// <summary>
    /// Clears the flag here as well, because it is static and would outlast a page that is
    /// destroyed while enabled.
    /// </summary>
    protected override void OnDestroyed() => CheatsManager.disableSnapShotsTimer = false;

    /// <summary>
    /// A null value becomes empty text, so a null lookup in Compare can only mean that the id is
    /// missing. An id that occurs twice makes ToDictionary throw.
    /// </summary>
    private static Dictionary<Guid, string> Values(string save) =>
        SaveDocument.Read(save, []).ToDictionary(static v => v.IdVariable, static v => v.value ?? "");

    /// <summary>
    /// Text that is no whole number in the range of int, such as "12a" or a field just cleared,
    /// leaves the setting as it was. Zero and negative numbers are passed on.
    /// </summary>
    private static void ReadNumber(string text, Action<int> set)
    {
        if (int.TryParse(text, CultureInfo.InvariantCulture, out var number)) set(number);
    }

    /// <summary>Shows or hides a panel. The checkboxes for the types are part of the settings and are hidden with them.</summary>
    private void TogglePanel(SceneObject area)
    {
        area.Active = !area.Active;
        if (!Settings.Active) checks.Active = false;
        FitList();
    }

    /// <summary>
    /// The top margin clears the two fixed rows of controls, plus 50 for each open panel: 104 with
    /// none, 154 with the settings, 204 with the checkboxes too. The bottom margin leaves room for
    /// the row of buttons there. Call this after each change to either panel's visibility.
    /// </summary>
    private void FitList() =>
        List.Rect = RectLayout.Fill(top: 104 + (Settings.Active ? 50 : 0) + (checks.Active ? 50 : 0), bottom: 52);

    /// <summary>
    /// The field must be set before the reload, because AddAllSnapshots reads it to choose and
    /// order the rows.
    /// </summary>
    private void SetAndReload(Action set)
    {
        set();
        AddAllSnapshots();
    }

    private void AddAllSnapshots()
    {
        // The old rows go away and the new ones start unchecked, so a selection that was kept
        // would no longer match what the tester sees.
        selectedSnapshots.Clear();
        ShowButtons();
        reset.Owner.Active = Preferences.Has("SnapShotOriginal");
        // Counts the snapshots before filtering, so the number can be higher than that of the rows
        // below.
        totalSnapshots.Text = $"Snapshots: {CheatsManager.GetSnapshotsCount()}";
        DevUi.Clear(snapshotsContent);
        // Moves the bit of the snapshot's type to the lowest place and tests it. With sortType 29,
        // type 1 gives 29 >> 1 = 14, whose lowest bit is 0, so event snapshots are hidden. The
        // search by name is case-sensitive.
        var shown = CheatsManager.GetAllSnapShots().Where(s => (sortType >> (int)s.Type & 1) != 0 && (!important.Value || s.Important)
            && s.Name.Contains(filter.Value, StringComparison.Ordinal));
        if (sortOrder) shown = shown.Reverse();
        snapshotsContent.Children.Add(shown.Select(s => SnapshotUIElement.Compose(s, on => Select(s, on))));
    }

    private void Select(SnapShot snapshot, bool isOn)
    {
        // Removing first keeps a snapshot from being listed twice if its row reports "on" again. A
        // snapshot that is selected anew moves to the end.
        selectedSnapshots.Remove(snapshot);
        if (isOn) selectedSnapshots.Add(snapshot);
        ShowButtons();
    }

    private void ShowButtons()
    {
        // With nothing selected, only the download controls show. One snapshot can be loaded,
        // deleted and compared, and also uploaded while its IDServer is -1; two can be compared or
        // deleted; three or more can only be deleted.
        var count = selectedSnapshots.Count;
        (ElementButtons.Active, UploadButtons.Active) = (count > 0, count == 0);
        load.Owner.Active = count == 1;
        upload.Owner.Active = selectedSnapshots is [{ IDServer: -1 }];
        copyToClipboard.Owner.Active = count <= 2;
    }

    private void SnapshotNow()
    {
        CheatsManager.MakeSnapshot(TypeSH.demand);
        AddAllSnapshots();
    }

    /// <summary>
    /// The preference holds a file name, the same one that Delete looks for among the selected
    /// snapshots.
    /// </summary>
    private void RestoreOriginal() => Zelt.CheatsManager?.RestoreSnapshot(Preferences.GetText("SnapShotOriginal"));

    private void Load() => Zelt.CheatsManager?.RestoreSnapshot(selectedSnapshots[0]);

    private void Delete()
    {
        // Only a selection that contains the tester's original save needs a confirmation. Any
        // other is deleted at once.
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
        // The selection may be emptied only after this loop, since changing a list while it is
        // enumerated throws. AddAllSnapshots does that next.
        foreach (var snapshot in selectedSnapshots) CheatsManager.RemoveSnapshot(snapshot);
        AddAllSnapshots();
    }

    private void CopyToClipboard()
    {
        SaveManager.SerializeAll(); // so that the current save contains the latest changes
        // With a single snapshot, the current save takes the place of the later state.
        var after = selectedSnapshots.Count == 2 ? selectedSnapshots[1].GetJSON() : SaveManager.MakeBackup();
        App.Clipboard = JsonSerializer.Serialize(Compare(selectedSnapshots[0].GetJSON() ?? "", after ?? ""));
        Warn("Copied to clipboard", "OK");
    }

    private void Warn(string text, string button = "")
    {
        // Closes the previous message first, so that an outcome replaces "Downloading..." or
        // "Uploading...".
        Warning.CloseWarning();
        Warning.SetTexts(text, button);
        Warning.ShowWarning();
    }

    private void Download()
    {
        if (!int.TryParse(idToDownload.Value, CultureInfo.InvariantCulture, out var id)) return;
        // A snapshot that is already in the local database is not requested again; the message
        // gives its local name instead.
        if (CheatsManager.SHDB?.ExistServerSnapshot(id) is { } known)
        {
            Warn($"The snapshot {id} already exist with the name {known.Name}", "Ok");
            return;
        }
        Warn("Downloading...");
        // The handlers are added before the request goes out, so that even an immediate answer is
        // heard. Both capture this list, which lets whichever runs first end both subscriptions.
        List<Subscription> all = [];
        all.Add(Listen(() => CheatsManager.OnDownloadSetSuccess += Done, () => CheatsManager.OnDownloadSetSuccess -= Done));
        all.Add(Listen(() => CheatsManager.OnDownloadSetFail += Failed, () => CheatsManager.OnDownloadSetFail -= Failed));
        Zelt.CheatsManager?.DownloadSnapshot(idToDownload.Value);

        void Done() => ShowOutcome(all, "The snapshot was downloaded successfully");
        void Failed() => ShowOutcome(all, "Failed to download snapshot");
    }

    private void Upload()
    {
        var snapshot = selectedSnapshots[0];
        // Checked before subscribing, so that this early return leaves no handler behind.
        if (snapshot.GetJSON() is not { } text)
        {
            Warn("Failed to upload snapshot", "OK");
            return;
        }
        Warn("Uploading...");
        List<Subscription> all = [];
        all.Add(Listen(() => CheatsManager.OnUploadSetSuccess += Done, () => CheatsManager.OnUploadSetSuccess -= Done));
        all.Add(Listen(() => CheatsManager.OnUploadSetFail += Failed, () => CheatsManager.OnUploadSetFail -= Failed));
        // The request may be answered as a new upload or as an update, so there are four possible
        // outcomes. The first to arrive ends all four subscriptions.
        all.Add(Listen(() => CheatsManager.OnUpdateSetSuccess += Updated, () => CheatsManager.OnUpdateSetSuccess -= Updated));
        all.Add(Listen(() => CheatsManager.OnUpdateSetFail += NotUpdated, () => CheatsManager.OnUpdateSetFail -= NotUpdated));
        Zelt.CheatsManager?.UploadSnapshot(snapshot, text);

        void Done(int id)
        {
            (snapshot.IDServer, snapshot.Important) = (id, true);
            // The new server id has to be stored before ShowOutcome rebuilds the rows, which then
            // show it. As the id is no longer -1, the upload button stays hidden for this
            // snapshot.
            CheatsManager.SaveDB();
            ShowOutcome(all, $"The snapshot was uploaded successfully\nSnapshot server ID: {id}");
        }

        void Failed() => ShowOutcome(all, "Failed to upload snapshot");
        void Updated() => ShowOutcome(all, "The snapshot was updated successfully");
        void NotUpdated() => ShowOutcome(all, "Failed to update snapshot");
    }

    private void ShowOutcome(List<Subscription> subscriptions, string result)
    {
        // Ends the subscriptions first. The events are static, so a handler left over would report
        // the outcome of a later request as its own.
        foreach (var listening in subscriptions) listening.Dispose();
        AddAllSnapshots();
        Warn(result, "OK");
    }
}
