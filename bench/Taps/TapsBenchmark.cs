using System.Globalization;

namespace Fernhallow.Bench;

/// <summary>
/// Simulates a player, and taps the whole screen point by point in each new situation. Each tap happens in a copy of the game, which is
/// compared with a copy without a tap. A tap that changes neither picture nor sound counts as lost. <c>--days 1,3</c> chooses the days,
/// <c>--step 40</c> the distance of the points in pixels, and <c>--processes 2</c> how many copies run at once. <c>--windows</c> opens all
/// windows instead of playing, and <c>--of Store,Menu</c> tests only situations with these texts in their name. Screenshots and lists are
/// saved in <c>artifacts/taps</c>.
/// </summary>
public sealed class TapsBenchmark : IBenchmark
{
    internal const string ChildArgument = "--taps";

    private const string Folder = "artifacts/taps";
    private const string Windows = "--windows";

    /// <summary>Number of copies that run at the same time.</summary>
    private static int MaxProcesses => Options.Number("--processes", 4);

    /// <summary>Longest time for all taps in a situation.</summary>
    private const int TimeoutSeconds = 900;

    /// <summary>Minutes between two tests of the village while no window, tutorial or story is open.</summary>
    private const int MinutesBetweenChecks = 8;

    private static readonly List<(int Twin, string Situation)> _running = [];
    private static readonly HashSet<string> _known = [];

    public string Name => "taps";
    public string Goal => "every tap has an effect (on Linux only)";

    public string Measure()
    {
        if (!OperatingSystem.IsLinux()) return "only Linux can copy a running game";
        if (Directory.Exists(Folder)) Directory.Delete(Folder, recursive: true);
        Directory.CreateDirectory(Folder);
        foreach (var day in Options.Text("--days", "1,2,3,8,13").Split(','))
        {
            using var player =
                BenchProcess.Start(ForkedProcess.RequiredVariables, [ChildArgument, day, .. Environment.GetCommandLineArgs().Skip(1)]);
            while (player.StandardOutput.ReadLine() is { } line) Console.WriteLine(line);
            player.WaitForExit();
            if (player.ExitCode != 0) Environment.ExitCode = 1;
        }
        var taps = Directory.GetFiles(Folder, "*.tsv").Order(StringComparer.Ordinal).SelectMany(File.ReadLines).Select(TapResult.Read)
            .ToArray();
        var lost = taps.Where(static t => t.IsLost).ToArray();
        var ended = taps.Where(static t => t.HasEnded).ToArray();
        Print("without an effect", lost);
        Print("game failed", ended);
        Print("only heard", taps.Where(static t => t.IsOnlyHeard));
        Print("only the ground reacted", taps.Where(static t => t.HitsWrongTarget));
        if (lost.Length + ended.Length > 0) Environment.ExitCode = 1;
        return $"{lost.Length} of {taps.Length} taps had no effect, after {ended.Length} the game failed";
    }

    /// <summary>Plays one day, and tests each new situation.</summary>
    internal static void Play(int day)
    {
        Log.Output = null;
        Console.Error.Write(""); // opens the error output now, because copies can't do it any more
        ForkedProcess.Prepare([typeof(Loop).Assembly, .. GameSetup.Layers, typeof(HeadlessGame).Assembly, typeof(TapsBenchmark).Assembly]);
        using var player = new MonthPlayer(PlayerProfile.All.First(static h => h.Name == "evening"), null);
        foreach (var passed in player.Play(day - 1)) _ = passed;
        foreach (var page in Resources.LoadAll<Sprite>("").Select(static p => p.Page).OfType<AtlasPage>().Distinct()) _ = page.Image;
        player.BeforeEachStep = (game, minute) => CheckSituation(game, day, minute);
        foreach (var passed in player.Play(day, from: day)) _ = passed;
        WaitForFreeProcess(0);
    }

    private static void CheckSituation(HeadlessGame game, int day, double minute)
    {
        if (Scenes.Active?.Name != MainGame.Name || FernhallowGameManager.Instance is not { FinishedLoading: true }) return;
        var situation = DescribeSituation();
        if (Environment.GetCommandLineArgs().Contains(Windows))
        {
            if (situation.Length == 0 && _known.Add(Windows)) OpenWindows(game, day);
            return;
        }
        if (situation.Length == 0) situation =
            string.Create(CultureInfo.InvariantCulture, $"village-{(int)minute / MinutesBetweenChecks * MinutesBetweenChecks}");
        if (!_known.Add(situation)) return;
        game.TakeScreenshot().Dispose(); // the first screenshot may need background threads, which the copies of the game don't have
        Tap(game, $"day-{day}-{situation}");
    }

    private static void OpenWindows(HeadlessGame game, int day)
    {
        game.TakeScreenshot().Dispose();
        foreach (var window in MenuController.Instance.menuWindows.ToArray())
        {
            Tap(game, $"day-{day}-window-{window.ID}", () => MenuController.Instance.ShowWindow(window, hideOtherWindows: true));
        }
    }

    private static void Tap(HeadlessGame game, string situation, Action? first = null)
    {
        if (!Options.Text("--of", "").Split(',').Any(of => situation.Contains(of, StringComparison.Ordinal))) return;
        WaitForFreeProcess(MaxProcesses - 1);
        Console.WriteLine(situation);
        _running.Add((ForkedProcess.StartWithRetries(() =>
        {
            first?.Invoke();
            new TapGrid(game, situation, Folder).Play(Options.Number("--step", 64));
        }, TimeoutSeconds), situation));
    }

    /// <summary>Waits until at most this number of copies is running.</summary>
    private static void WaitForFreeProcess(int most)
    {
        while (_running.Count > most)
        {
            var (copyId, situation) = _running[0];
            if (ForkedProcess.Await(copyId) is { Length: > 0 } fault) TapGrid.WriteResult(Folder,
                new TapResult(situation, default, "all", 0, 0, "", fault));
            _running.RemoveAt(0);
        }
    }

    /// <summary>Names of the open windows, tutorials and game states. Empty if the player only sees the village.</summary>
    private static string DescribeSituation()
    {
        var menu = MenuController.Instance;
        var windows = menu.menuWindows.Where(menu.MenuSystem.IsShowingWindow).Select(static w => w.ID);
        var lessons = Scenes.FindAll<TutorialStep>().Where(static s => s.Block.CanFinish).Select(static s => s.key.ToString());
        var modes = Enum.GetValues<GameState>()
            .Where(static m => m is not (GameState.Free or GameState.AnyTutorial) && Fernhallow.GameStates.Is(m));
        return string.Join('-', [.. windows, .. lessons, .. modes.Select(static m => m.ToString())]);
    }

    private static string Because(string reason) => reason.Length == 0 ? "" : $" ({reason})";

    private static void Print(string title, IEnumerable<TapResult> taps)
    {
        foreach (var kind in taps.GroupBy(static t => (t.Situation, t.Seen, t.Ended)).OrderByDescending(static k => k.Count()))
            Console.WriteLine(string.Create(CultureInfo.InvariantCulture,
                $"{title}: {kind.Key.Situation}, {kind.Key.Seen}{Because(kind.Key.Ended)}, {kind.Count()} times, first at {kind.First().At.X} {kind.First().At.Y}"));
    }
}
