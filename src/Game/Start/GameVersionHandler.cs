using System.Text.RegularExpressions;

namespace Fernhallow;

/// <summary>Compares the version that wrote the save with the oldest one whose saves are still good.</summary>
public sealed partial class GameVersionHandler : StartupSaveCheck<GameVersionHandler>
{
    private const string OldestVersion = "0.6";

    public static string CurrentVersion
    {
        get => SaveManager.GetPersistentVariable("User", nameof(CurrentVersion), "")!;
        set => SaveManager.SetPersistentVariable("User", nameof(CurrentVersion), value);
    }

    public static bool IsSavedCurrentVersion => SaveManager.ExistPersistentVariable("User", nameof(CurrentVersion));

    /// <summary>This start has begun the save anew.</summary>
    public bool DataHasBeenReset { get; private set; }

    public override void Initialize()
    {
        // A save that was restored a moment ago is what the player wants, however old it is.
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

    /// <summary>Number by number; of two that begin alike the longer one is newer. What is no number counts as 0.</summary>
    public static int CompareVersions(string version1, string version2) => SaveMigrations.CompareVersions(version1, version2);

    /// <summary>By itself no reason to take a village away: when an earlier state knows a later one, this one is damaged.</summary>
    private static bool IsTooOld(string version) => VersionText().IsMatch(version) && CompareVersions(version, OldestVersion) < 0;

    /// <summary>Any other text is a damaged one.</summary>
    [GeneratedRegex(@"^\d{1,9}(\.\d{1,9})*$")]
    private static partial Regex VersionText();
}
