using System.Diagnostics;
using SDL;

namespace Fernhallow.Bench;

/// <summary>
/// Plays for <see cref="LaptopBenchmark"/>: waits, drags the map, opens every window, and hides the game. After each of these parts, the
/// processor time and the memory are printed.
/// </summary>
internal sealed class LaptopScenario(int seconds) : Component
{
    private const int Settling = 5;

    /// <summary>Seconds after which unused sprites have left the memory. The game keeps them for a minute.</summary>
    private const float EvictionSeconds = 65;

    private readonly Process _process = Process.GetCurrentProcess();
    private long _began;
    private TimeSpan _worked;
    private int _frames;

    protected override void OnStarted() => Run(Run());

    private IEnumerator<Wait> Run()
    {
        while (Scenes.Active?.Name != MainGame.Name || !FernhallowGameManager.Instance.FinishedLoading)
        {
            if (InputScript.PositionOf("No, thanks") is { } answer) Press(answer);
            yield return Wait.RealSeconds(0.5f);
        }
        for (var i = 0; i < 6; i++)
        {
            yield return Wait.RealSeconds(Settling);
            MenuController.Instance.MenuSystem.CloseAll(); // closes the daily gift
            if (InputScript.PositionOf("No, thanks") is { } answer) Press(answer); // closes the question for a rating
        }
        Begin();
        yield return Wait.RealSeconds(seconds);
        Report("without input");
        yield return Wait.For(Drag());
        Report("while the map is dragged");
        Console.WriteLine(Memory());
        yield return Wait.For(VillageTour.OpenWindows());
        Console.WriteLine($"after each window was opened once: {Memory()}");
        yield return Wait.RealSeconds(EvictionSeconds);
        Console.WriteLine($"a minute later: {Memory()}");
        Loop.BackgroundTick += MeasureMinimized;
        HideWindow();
    }

    /// <summary>Drags the map in a wide circle with one finger.</summary>
    private IEnumerator<Wait> Drag()
    {
        var middle = Screen.Size / 2;
        Touches.Touch(0, TouchPhase.Pressed, Place(0));
        Begin();
        for (var at = 0f; at < seconds; at += Time.UnscaledDelta)
        {
            Touches.Touch(0, TouchPhase.Moved, Place(at));
            yield return Wait.Frame;
        }
        Touches.Touch(0, TouchPhase.Released, Place(seconds));

        Vector2 Place(float at) => middle + new Vector2(MathF.Cos(at), MathF.Sin(at)) * 220;
    }

    private void MeasureMinimized()
    {
        if (_frames >= 0)
        {
            Begin();
            _frames = -1;
        }
        else if (Stopwatch.GetElapsedTime(_began).TotalSeconds > seconds / 2f)
        {
            Loop.BackgroundTick -= MeasureMinimized;
            Report("minimised");
            Loop.RequestQuit();
        }
    }

    /// <summary>Hides the window. The game reacts as if it were minimised, which needs a real desktop.</summary>
    private static unsafe void HideWindow()
    {
        using var windows = SDL3.SDL_GetWindows();
        SDL3.SDL_HideWindow(windows![0]);
    }

    private static void Press(Vector2 at)
    {
        Touches.Touch(0, TouchPhase.Pressed, at);
        Touches.Touch(0, TouchPhase.Released, at);
    }

    private void Begin()
    {
        _process.Refresh();
        (_began, _worked, _frames) = (Stopwatch.GetTimestamp(), _process.TotalProcessorTime, Time.Frame);
    }

    private void Report(string what)
    {
        _process.Refresh();
        var (took, worked) = (Stopwatch.GetElapsedTime(_began), _process.TotalProcessorTime - _worked);
        var frames = Time.Frame - _frames;
        var each = _frames < 0 ? ""
            : $", {frames / took.TotalSeconds:0} frames a second with {worked.TotalMilliseconds / frames:0.0} ms each";
        Console.WriteLine($"{what}: {worked / took * 100:0.0} % of a core{each}");
    }

    private static string Memory()
    {
        var heap = GC.GetTotalMemory(forceFullCollection: true) >> 20;
        var pages = Resources.LoadAll<Sprite>("").Select(static p => p.Page).OfType<AtlasPage>().Distinct().Sum(static p => p.Bytes) >> 20;
        var sounds = AudioDatabase.GetAllAudios().Sum(static a => a.AudioClip?.Bytes ?? 0) >> 20;
        return $"{Environment.WorkingSet >> 20} MB, of which {pages} MB are sprites and {heap} MB are heap, with {sounds} MB of sounds";
    }
}
