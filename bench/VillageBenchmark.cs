using System.Diagnostics;
using SkiaSharp;

namespace Fernhallow.Bench;

/// <summary>Measures the running game half a minute after its start, while buildings work, goods are sold and counters change.</summary>
public sealed class VillageBenchmark : IBenchmark
{
    private const int Frames = 1200;

    /// <summary>Canvas that accepts all commands but paints nothing, because only the game's own work is measured.</summary>
    private static readonly SKCanvas _canvas = new SKNoDrawCanvas(1280, 720);

    public string Name => "village";
    public string Goal => "under 3 ms a frame for the update and the drawing commands; under 1 KB allocated a frame without walkers, under 4 KB with 12; loading in under 1.5 s";

    public string Measure()
    {
        using var game = VillageStart.Prepare(FullVillage.Save);
        var began = Stopwatch.GetTimestamp();
        VillageStart.Load(game);
        var loading = Stopwatch.GetElapsedTime(began).TotalMilliseconds;
        game.Run(30);
        var (still, stillBytes) = Play(game);
        FullVillage.AddWalkers(game);
        game.Run(5);
        var (busy, busyBytes) = Play(game);
        return $"{busy:0.00} ms and {busyBytes} bytes a frame with {FullVillage.WalkerCount} walkers, {still:0.00} ms and {stillBytes} bytes without walkers, loaded in {loading:0} ms";
    }

    /// <summary>Median time and average memory of a frame, measured for twenty seconds.</summary>
    /// <param name="draw">Draws a frame. If it is null, the frame is drawn on a canvas that paints nothing.</param>
    internal static (double Milliseconds, long Bytes) Play(HeadlessGame game, Action? draw = null)
    {
        draw ??= static () => Loop.Draw(_canvas, 1280, 720);
        var took = new double[Frames];
        var bytes = 0L;
        for (var i = -60; i < Frames; i++)
        {
            // Only tests use this clock, so the time for advancing it is not measured.
            game.Clock.Advance(TimeSpan.FromSeconds(1 / 60.0));
            var (before, began) = (GC.GetAllocatedBytesForCurrentThread(), Stopwatch.GetTimestamp());
            Loop.Frame(1 / 60f);
            draw();
            if (i < 0) continue;
            took[i] = Stopwatch.GetElapsedTime(began).TotalMilliseconds;
            bytes += GC.GetAllocatedBytesForCurrentThread() - before;
        }
        Array.Sort(took);
        return (took[Frames / 2], bytes / Frames);
    }
}
