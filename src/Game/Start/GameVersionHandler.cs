using System.Text.RegularExpressions;

namespace Fernhallow;

/// <summary>Startup check that deletes the save if the version that wrote it is too old.</summary>
public sealed partial class GameVersionHandler : StartupSaveCheck<GameVersionHandler>
{
    private const string OldestVersion = "0.6";

    public static string CurrentVersion
    {
        get => SaveManager.GetPersistentVariable("User", nameof(CurrentVersion), "")!;
        set => SaveManager.SetPersistentVariable("User", nameof(CurrentVersion), value);
    }

    public static bool IsSavedCurrentVersion => SaveManager.ExistPersistentVariable("User", nameof(CurrentVersion));

    /// <summary>Whether the save was deleted when the game started.</summary>
    public bool DataHasBeenReset { get; private set; }

    public override void Initialize()
    {
        // The game restarts after the player has restored an earlier save. This save is kept, even if its version is too old.
        if (Loop.IsRestart) CurrentVersion = App.Version;
        else CheckLastVersion();
        EndInitialization();
    }

    public void CheckLastVersion()
    {
        var old = CurrentVersion;
        Log.Info("OldVersion: " + old + ", newVersion: " + App.Version);
        if (IsSavedCurrentVersion && IsTooOld(old) && SaveRescue.ReadEarlierValues("User", nameof(CurrentVersion)).All(IsTooOld))
        {
            Log.Info("Resetting game by game version".SetColor(new Color(1, 0, 0)));
            SendDeleteSaveAnalytic();
            SaveWipe.Run();
            DataHasBeenReset = true;
        }
        CurrentVersion = App.Version;
    }

    public void SendDeleteSaveAnalytic() => ZVAnalyticsAdapter.SendEvent("DeleteSaveByGameVersion", "deleted_version", App.Version);

    /// <summary>
    /// Compares two versions number by number: "1.2.1" is newer than "1.2", and "1.10" is newer than "1.9". A part that is no number counts
    /// as 0.
    /// </summary>
    public static int CompareVersions(string version1, string version2) => SaveMigrations.CompareVersions(version1, version2);

    /// <summary>
    /// Whether the game can't read saves of this version any more. This alone is no reason to delete a save: if an earlier copy of the save
    /// names a newer version, the value is damaged.
    /// </summary>
    private static bool IsTooOld(string version) => VersionText().IsMatch(version) && CompareVersions(version, OldestVersion) < 0;

    /// <summary>Matches versions such as "0.6.12". Any other text in a save is damaged.</summary>
    [GeneratedRegex(@"^\d{1,9}(\.\d{1,9})*$")]
    private static partial Regex VersionText();
}
