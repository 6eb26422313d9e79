using System.Globalization;

namespace Fernhallow.Bench;

/// <summary>
/// Measures how much processor time and memory a village needs in its window after ten days of play: without input, while the map is
/// dragged, after every window was opened, and minimised. Takes some minutes, or less with <c>--seconds 15</c>. <c>--village FOLDER</c>
/// keeps the village, and <c>--hour 22</c> shows it at night. Needs a display; <c>xvfb-run</c> provides one.
/// </summary>
public sealed class LaptopBenchmark : IBenchmark
{
    internal const string SettleArgument = "--settle";
    internal const string WatchArgument = "--look";
    internal const string Seconds = "--seconds";
    internal const string Hour = "--hour";

    private const int Days = 10;
    private const string VillageOption = "--village";

    public string Name => "laptop";
    public string Goal => "without a graphics card, under 50 % of a core without input, under 100 % while the map is dragged, under 2 % minimised; under 300 MB";

    public string Measure()
    {
        var args = Environment.GetCommandLineArgs();
        var at = Array.IndexOf(args, VillageOption);
        var folder = at >= 0 ? Path.GetFullPath(args[at + 1]) : Directory.CreateTempSubdirectory("laptop-").FullName;
        try
        {
            if (SavedFiles.In(folder).Length == 0 && BenchProcess.Run(SettleArgument, folder).HasFailed)
                return "the first days could not be played";
            var (lines, _) = BenchProcess.Run(
                WatchArgument, folder, Seconds, $"{Options.Number(Seconds, 60)}", Hour, $"{Options.Number(Hour, 14)}");
            return lines.Length > 0 ? string.Join("; ", lines) : "no window opened: is there a display?";
        }
        finally
        {
            if (at < 0) Directory.Delete(folder, recursive: true);
        }
    }

    /// <summary>Plays the first days, and saves the village in a folder.</summary>
    internal static void Build(string folder)
    {
        Log.Output = null;
        using var player = new MonthPlayer(PlayerProfile.All.First(static h => h.Name == "evening"), story: null);
        Preferences.Open(folder);
        Preferences.Set("PlayerAge", 30);
        foreach (var _ in player.Play(Days))
        {
        }
        Loop.Quit();
        Preferences.Close();
    }

    /// <summary>Opens the saved village in a window, one day later.</summary>
    internal static void Open(string folder)
    {
        Log.Output = null;
        Time.Device = new LateClock(MonthPlayer.FirstDay.AddDays(Days).AddHours(Options.Number(Hour, 14)));
        App.PersistentFolder = folder;
        NumberText.UseCulture();
        DesktopHost.Run(HostOptions.Parse(["--size", "1280x720"]), () =>
        {
            GameContent.PreloadData();
            GameContent.Preload("splash", "ui");
            Preferences.Open(folder);
            Preferences.Set("HasShownGDPR", 1);
            GameSetup.Register();
            GameContent.Preload("curtain", "world", "buildings", "figures");
            MainThread.Post(static () => Scenes.Add(
                new SceneObject("Onlooker") { Components = { new LaptopScenario(Options.Number(Seconds, 60)) } }).KeepAcrossScenes());
        });
    }

    /// <summary>Clock that runs at normal speed, but starts at another date.</summary>
    private sealed class LateClock(DateTime start) : TimeProvider
    {
        private readonly TimeSpan _ahead = new DateTimeOffset(start, TimeSpan.Zero) - System.GetUtcNow();

        public override TimeZoneInfo LocalTimeZone => TimeZoneInfo.Utc;

        public override DateTimeOffset GetUtcNow() => System.GetUtcNow() + _ahead;
    }
}
