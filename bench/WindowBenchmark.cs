using System.Globalization;
using SkiaSharp;

namespace Fernhallow.Bench;

/// <summary>
/// Measures the delay when a window opens for the first time, and when the language changes. The windows are drawn in memory, and also by a
/// graphics card if there is a display, which <c>xvfb-run</c> provides. <c>--each</c> lists all windows.
/// </summary>
public sealed class WindowBenchmark : IBenchmark
{
    internal const string ChildArgument = "--windows-of";

    private const int Games = 3;

    /// <summary>Number of frames until a window is open and doesn't move any more.</summary>
    private const int Frames = 50;

    private const string Language = "change of language";

    /// <summary>Real time between two frames, in which other threads can load sprites.</summary>
    private static readonly TimeSpan _pause = TimeSpan.FromMilliseconds(3);

    private static readonly SKCanvas _canvas = new SKNoDrawCanvas(1280, 720);

    public string Name => "windows";
    public string Goal => "the first frame of each window in under 8 ms, all later ones until it is open in under 16 ms; a change of language in under 100 ms";

    public string Measure() => $"in memory {Measure("memory")}; on a graphics card {Measure("card")}";

    private static string Measure(string painter)
    {
        // The runtime has to optimise all code at once here, because players get a compiled program.
        var (told, hasFailed) = BenchProcess.Run([("DOTNET_TieredCompilation", "0")], ChildArgument, painter);
        if (hasFailed) return "nothing was measured: there is no graphics card or no display";
        // Uses the median of several games, because a busy machine may delay a single window.
        var windows = told.Select(static l => l.Split('\t')).GroupBy(static l => l[0]).ToDictionary(
            static w => w.Key, static w => (First: Middle(w.Select(static l => l[1])), Slowest: Middle(w.Select(static l => l[2]))));
        windows.Remove(Language, out var language);
        if (Options.Has("--each"))
        {
            foreach (var (name, took) in windows) Console.WriteLine($"{painter,-6} {took.First,6:0.0} {took.Slowest,6:0.0} {name}");
        }
        return $"{List(windows.Select(static w => (w.Key, w.Value.First)))} for the first frame, "
            + $"{List(windows.Select(static w => (w.Key, w.Value.Slowest)))} for the slowest, {language.First:0} ms for a change of language";
    }

    private static double Middle(IEnumerable<string> numbers) =>
        numbers.Select(static n => double.Parse(n, CultureInfo.InvariantCulture)).Order().ElementAt(Games / 2);

    private static string List(IEnumerable<(string Window, double Took)> windows) => string.Join(
        ", ", windows.OrderByDescending(static w => w.Took).Take(3).Select(static w => $"{w.Took:0.0} ms ({w.Window})"));

    /// <summary>
    /// Plays several games in this process. For each window, the times of the first frame and of the slowest one are printed.
    /// </summary>
    internal static void Play(string painter)
    {
        Log.Output = null;
        try
        {
            Open(painter == "card"); // a first game without measurement, in which the runtime compiles the code
        }
        catch (StartupException)
        {
            Environment.ExitCode = 1;
            return;
        }
        for (var i = 0; i < Games; i++)
        {
            foreach (var (window, first, slowest) in Open(painter == "card"))
                Console.WriteLine(string.Create(CultureInfo.InvariantCulture, $"{window}\t{first}\t{slowest}"));
        }
    }

    private static List<(string Window, double First, double Slowest)> Open(bool onCard)
    {
        using var game = VillageStart.Prepare();
        using var card = onCard ? new GraphicsCardScreen() : null;
        AtlasPage.EvictionEnabled = true; // rarely used sprites are loaded in the background, as in a window
        AtlasPage.Configure(inMemory: !onCard, 720);
        VillageStart.Load(game);
        Show(4 * 60);
        // lays out all labels, as the game does while the player looks at the village
        while (LabelLayoutQueue.PrepareIdle(TimeSpan.FromSeconds(1))) { }

        var menu = MenuController.Instance;
        var opened = new List<(string, double, double)>();
        foreach (var window in menu.menuWindows.ToArray())
        {
            var first = Took(() => menu.ShowWindow(window, hideOtherWindows: true));
            opened.Add((window.ID, first, Math.Max(first, Show(Frames))));
            menu.MenuSystem.CloseAll();
            Show(Frames);
        }
        menu.ShowWindow(WindowIDs.SETTINGS_WINDOW_ID, hideOtherWindows: true);
        Show(Frames);
        var took = Took(static () => Localization.Instance.SelectedLanguage = Localization.Instance.SupportedLanguages[^1]);
        opened.Add((Language, took, took));
        return opened;

        double Show(int frames)
        {
            var slowest = 0.0;
            for (var i = 0; i < frames; i++) slowest = Math.Max(slowest, Took(static () => { }));
            return slowest;
        }

        double Took(Action act)
        {
            Task.Delay(_pause).Wait();
            game.Clock.Advance(TimeSpan.FromSeconds(1 / 60.0));
            var before = ProcessorTime.OwnTime;
            act();
            Loop.Frame(1 / 60f);
            if (card != null) card.DrawWithoutReading();
            else Loop.Draw(_canvas, 1280, 720);
            return ProcessorTime.OwnTime - before;
        }
    }
}
