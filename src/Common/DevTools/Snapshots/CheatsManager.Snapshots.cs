using System.Globalization;

namespace Fernhallow;

/// <summary>Takes and restores snapshots of the save. The tester's own save is kept, so that the tester can return to it.</summary>
public sealed partial class CheatsManager
{
    private const string OriginalKey = "SnapShotOriginal";
    private const string RestoresKey = "SnapShotRestores";
    private const string Folder = "SnapShots";
    private const string ToAdd = "SnapShotsToAdd";
    private const string Index = "SHDB.txt";
    private const int MaxDefault = 100;
    private const int timeToSnapshotDefault = 0;
    private const float Pause = 30;
    private const string UnlockHint = "Usa ñEnrollTools y ñMakeTester para acceder a las snapshots";

    private Routine? SaveSnapRoutine;

    /// <summary>Raised before a new snapshot is added to the list.</summary>
    public static event Action? OnSnapshotCreated;

    /// <summary>The list of snapshots. Null until a tester has entered the <see cref="UnlockCode"/>.</summary>
    public static SnapShotDB? SHDB { get; private set; }

    /// <summary>Whether automatic snapshots are paused, because the page for snapshots is open.</summary>
    public static bool disableSnapShotsTimer { get; set; }

    public static int MaxSnapShots { get => Preferences.GetInt("MasSnapShots", MaxDefault); set => Preferences.Set("MasSnapShots", value); }

    /// <summary>Seconds between two automatic snapshots; 0 for none.</summary>
    public static int TimeToSnapshot
    {
        get => Preferences.GetInt("timeToSnapshot", timeToSnapshotDefault);
        set => Preferences.Set("timeToSnapshot", value);
    }

    public static int lastBranchId { get => GetOrCreateInt("branchId"); set => Preferences.Set("branchId", value); }

    public static int currentBranchId { get => GetOrCreateInt("currBranchId"); set => Preferences.Set("currBranchId", value); }

    public static int lastSnapshotID { get => Preferences.GetInt("lastSnapshotID"); set => Preferences.Set("lastSnapshotID", value); }

    public static SnapShot? MakeSnapshot(SnapShotDB.TypeSH type)
    {
        if (SHDB == null) return null;
        OnSnapshotCreated.Raise();
        Log.Info("Snapshot " + type);
        SaveManager.SerializeAll(); // so that the snapshot contains the latest changes
        var made = SHDB.AddSnapshot(SaveManager.MakeBackup(), type);
        SaveDB();
        return made;
    }

    public static void SaveDB()
    {
        if (SHDB == null) return;
        File.WriteAllText(InDataFolder(Index) + ".new", RecordJson.Write(SHDB));
        // replaced in one step, so that a crash can't damage the list
        File.Move(InDataFolder(Index) + ".new", InDataFolder(Index), overwrite: true);
    }

    public static int GetSnapshotsCount() => SHDB?.snapShot.Count(static s => !s.Important) ?? 0;

    public static IReadOnlyList<SnapShot> GetAllSnapShots() => SHDB?.snapShot ?? [];

    /// <summary>
    /// Returns all snapshots, for tools outside of the running game. Reads the list from the disk if that has not happened yet.
    /// </summary>
    public static IReadOnlyList<SnapShot> GetAllSnapShotsEditor()
    {
        if (SHDB == null && ReadUses().ContainsKey(UnlockCode)) ReadIndex();
        return GetAllSnapShots();
    }

    public static void ReciveSnapshot(string JSON, SnapShot snapShotDefinition)
    {
        if (SHDB == null)
        {
            ShowResult(UnlockHint);
            return;
        }
        SHDB.AddExternalSnapshot(JSON, snapShotDefinition);
        SaveDB();
    }

    public static void RemoveSnapshot(SnapShot snapShot)
    {
        if (SHDB == null) Log.Info("Snapshot database not initialized");
        else SHDB.RemoveSnapshot(snapShot);
    }

    public void RestoreSnapshot(string file)
    {
        if (SHDB == null) Log.Info("Snapshot database not initialized");
        else if (SHDB.snapShot.Find(s => s.Filename == file) is { } known) RestoreSnapshot(known);
    }

    /// <summary>
    /// Restores a snapshot and sets the game's clock to its time. The first call stores the current save as the snapshot "Present".
    /// Restoring "Present" returns to normal play. If a snapshot can't be read, nothing changes.
    /// </summary>
    public void RestoreSnapshot(SnapShot snapShot)
    {
        if (SHDB == null)
        {
            ShowResult(UnlockHint);
            return;
        }
        if (!SHDB.CheckSnapshotFile(snapShot) || snapShot.GetJSON() is not { } text || !SaveManager.IsValidSave(text, isFromTesters: true))
        {
            ShowResult("This snapshot can't be read.");
            return;
        }
        SaveSnapRoutine?.Stop();
        Log.Info($"Restore {snapShot.Timestamp}");
        var original = Preferences.GetText(OriginalKey);
        var isHome = original == snapShot.Filename;
        if (isHome)
        {
            foreach (var key in (string[])[NTimeManager.SnapshotKey, OriginalKey, RestoresKey, NTimeManager.SnapshotRealKey])
                Preferences.Delete(key);
        }
        else
        {
            Preferences.Set(RestoresKey, snapShot.Filename); // set first, so that the snapshot isn't deleted to make room for "Present"
            if (original.Length == 0 && MakeSnapshot(SnapShotDB.TypeSH.trigger) is { } present)
            {
                present.Name = "Present";
                SaveDB();
                Preferences.Set(OriginalKey, present.Filename);
            }
            Preferences.Set(NTimeManager.SnapshotKey, snapShot.Timestamp.ToString(CultureInfo.CurrentCulture));
            Preferences.Set(NTimeManager.SnapshotRealKey, VedadoTime.Now.ToString(CultureInfo.CurrentCulture));
        }
        Log.Info("Restore to " + snapShot.NextFile);
        currentBranchId = snapShot.NextFile.Length > 0 ? ++lastBranchId : snapShot.Branch;
        SaveManager.RestoreBackup(text, isFromTesters: true);
        if (isHome) SHDB.RemoveSnapshot(snapShot); // deleted last, after its content has become the current save on the disk
    }

    /// <summary>Adds all snapshots that were copied to the import folder.</summary>
    public static void AnalizePublicSnapshotsFolder()
    {
        if (SHDB == null || !Directory.Exists(InDataFolder(ToAdd))) return;
        foreach (var file in Directory.GetFiles(InDataFolder(ToAdd)))
        {
            var made = File.GetCreationTime(file);
            var name = Path.GetFileNameWithoutExtension(file);
            SHDB.AddExternalSnapshot(File.ReadAllText(file), new SnapShot(made, name, SnapShotDB.TypeSH.backup, "manual backup", "", "",
                name, $"backup {made}", important: true, App.Version, "???"));
            File.Delete(file);
        }
        SaveDB();
    }

    /// <summary>
    /// Returns a number from the preferences. A missing number is saved as 0, so that it is visible in the preferences file.
    /// </summary>
    private static int GetOrCreateInt(string key)
    {
        if (!Preferences.Has(key)) Preferences.Set(key, 0);
        return Preferences.GetInt(key);
    }

    internal static string SnapshotFile(string file) => Path.Combine(InDataFolder(Folder), file + ".txt");

    private static string InDataFolder(string name) => Path.Combine(App.PersistentFolder, name);

    private void SetUpSnapshots()
    {
        ReadIndex();
        SaveSnapRoutine?.Stop();
        SaveSnapRoutine = Run(TakeSnapshots());
    }

    private static void ReadIndex()
    {
        Directory.CreateDirectory(InDataFolder(ToAdd));
        Directory.CreateDirectory(InDataFolder(Folder));
        SHDB = new SnapShotDB();
        var index = InDataFolder(Index);
        try
        {
            if (File.Exists(index)) SHDB = RecordJson.Read<SnapShotDB>(File.ReadAllText(index)) ?? SHDB;
        }
        catch (FormatException)
        {
            Log.Warning("The list of snapshots can't be read. The file is renamed, and a new list begins.");
            File.Move(index, index + ".unreadable", overwrite: true);
        }
    }

    /// <summary>Moves all snapshots to a folder that the game never reads, because this device has no tester any more.</summary>
    private static void ArchiveSnapshots()
    {
        if (!File.Exists(InDataFolder(Index)) && !Directory.Exists(InDataFolder(Folder)) && !Directory.Exists(InDataFolder(ToAdd))) return;
        var aside = InDataFolder("SnapShots.old");
        if (Directory.Exists(aside)) Directory.Delete(aside, recursive: true);
        Directory.CreateDirectory(aside);
        if (File.Exists(InDataFolder(Index))) File.Move(InDataFolder(Index), Path.Combine(aside, Index));
        foreach (var folder in (string[])[Folder, ToAdd])
        {
            if (Directory.Exists(InDataFolder(folder))) Directory.Move(InDataFolder(folder), Path.Combine(aside, folder));
        }
    }

    private static IEnumerator<Wait> TakeSnapshots()
    {
        while (true)
        {
            var between = TimeToSnapshot;
            if (between > 0 && !disableSnapShotsTimer) MakeSnapshot(SnapShotDB.TypeSH.time);
            yield return Wait.Seconds(between > 0 ? between : Pause);
        }
    }
}
