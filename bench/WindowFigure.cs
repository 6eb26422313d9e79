using SkiaSharp;

namespace Fernhallow.Bench;

/// <summary>What a player waits for when a window opens for the first time, and when the language changes.</summary>
public sealed class WindowFigure : IFigure
{
    private const int Games = 3;
    private const string Language = "change of language";

    private static readonly SKCanvas _canvas = new SKNoDrawCanvas(1280, 720);

    public string Name => "windows";
    public string Goal => "each window's first frame under 8 ms, a change of language under 100 ms";

    public string Measure()
    {
        Open(); // players get a program that is compiled already
        // A busy machine may hold up one window in one game.
        var took = Enumerable.Range(0, Games).SelectMany(static _ => Open()).GroupBy(static o => o.Window)
            .ToDictionary(static w => w.Key, static w => w.Select(static o => o.Took).Order().ElementAt(Games / 2));
        took.Remove(Language, out var language);
        var slowest = string.Join(
            ", ", took.OrderByDescending(static w => w.Value).Take(3).Select(static w => $"{w.Value:0.0} ms {w.Key}"));
        return $"slowest of {took.Count}: {slowest}; {took.Values.Average():0.0} ms on average, a change of language {language:0} ms";
    }

    private static List<(string Window, double Took)> Open()
    {
        using var game = Entrance.Prepare();
        Entrance.Load(game);
        game.Run(4);
        // half a minute on a slow machine: one label a frame
        for (var i = 0; i < 1800; i++) Took(static () => Labels.PrepareIdle(TimeSpan.Zero));
        _ = Pictures.Get("building-bakery")!.Page!.Image;

        AtlasPage.Passes = true; // as in a window: what is seldom seen appears when it has been read
        AtlasPage.Expect(inMemory: true, 720);

        var menu = MenuController.Instance;
        var opened = new List<(string Window, double Took)>();
        foreach (var window in menu.menuWindows.ToArray())
        {
            opened.Add((window.ID, Took(() => menu.ShowWindow(window, hideOtherWindows: true))));
            game.Run(1);
            menu.MenuSystem.CloseAll();
            game.Run(1);
        }
        menu.ShowWindow(WindowIDs.SETTINGS_WINDOW_ID, hideOtherWindows: true);
        game.Run(1);
        opened.Add((Language, Took(static () => Localization.Instance.SelectedLanguage = Localization.Instance.SupportedLanguages[^1])));
        return opened;
    }

    private static double Took(Action act)
    {
        var before = Processor.OwnTime;
        act();
        Loop.Frame(1 / 60f);
        Loop.Draw(_canvas, 1280, 720);
        return Processor.OwnTime - before;
    }
}
