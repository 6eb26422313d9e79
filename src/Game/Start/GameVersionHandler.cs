using System.Globalization;
using System.Text.RegularExpressions;

namespace Fernhallow;

/// <summary>Compares the version that wrote the save with the oldest one whose saves are still good.</summary>
public sealed partial class GameVersionHandler : StartGuard<GameVersionHandler>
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
        if (Loop.IsRestart) Migrate(); // a save that was restored a moment ago is what the player wants, however old it is
        else CheckLastVersion();
        EndInitialization();
    }

    public void CheckLastVersion()
    {
        var old = CurrentVersion;
        Log.Info("OldVersion: " + old + ", newVersion: " + App.Version);
        if (IsSavedCurrentVersion && IsTooOld(old) && SaveCopies.ReadAll("User", nameof(CurrentVersion)).All(IsTooOld))
        {
            Log.Info("Resetting game by game version".SetColor(new Color(1, 0, 0)));
            SaveWipe.Run("DeleteSaveByGameVersion");
            DataHasBeenReset = true;
        }
        Migrate();
    }

    /// <summary>Number by number; of two that begin alike the longer one is newer. What is no number counts as 0.</summary>
    public static int CompareVersions(string version1, string version2)
    {
        var (one, two) = (version1.Split('.'), version2.Split('.'));
        for (var i = 0; i < one.Length; i++)
        {
            if (i >= two.Length) return 1;
            var order = Number(one[i]).CompareTo(Number(two[i]));
            if (order != 0) return order;
        }
        return one.Length < two.Length ? -1 : 0;
    }

    private static void Migrate()
    {
        SaveMigrations.Run(CurrentVersion);
        CurrentVersion = App.Version;
    }

    /// <summary>By itself no reason to take a village away: when a copy knows a later one, this one is damaged.</summary>
    private static bool IsTooOld(string version) => VersionText().IsMatch(version) && CompareVersions(version, OldestVersion) < 0;

    /// <summary>Any other text is a damaged one.</summary>
    [GeneratedRegex(@"^\d{1,9}(\.\d{1,9})*$")]
    private static partial Regex VersionText();

    private static int Number(string part) =>
        int.TryParse(part, NumberStyles.Integer, CultureInfo.InvariantCulture, out var number) ? number : 0;
}
