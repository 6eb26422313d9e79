using System.Diagnostics;
using SkiaSharp;

namespace Fernhallow.Bench;

/// <summary>The running game half a minute after its start: workshops work, goods are sold, counters run. Nothing is frozen.</summary>
public sealed class VillageBenchmark : IBenchmark
{
    private const int Frames = 1200;

    /// <summary>Takes all calls and paints nothing: the game's own work is what counts.</summary>
    private static readonly SKCanvas _canvas = new SKNoDrawCanvas(1280, 720);

    public string Name => "village";
    public string Goal => "update and recorded drawing under 3 ms; under 1 KB allocated a frame at rest, under 4 KB with 12 walkers; loading under 1.5 s of work";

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
        return $"{busy:0.00} ms and {busyBytes} bytes a frame with {FullVillage.WalkerCount} walkers, {still:0.00} ms and {stillBytes} bytes at rest, loaded with {loading:0} ms of work";
    }

    /// <summary>The median time and the average garbage of twenty seconds.</summary>
    /// <param name="draw">Instead of drawing where nothing is painted.</param>
    internal static (double Milliseconds, long Bytes) Play(HeadlessGame game, Action? draw = null)
    {
        draw ??= static () => Loop.Draw(_canvas, 1280, 720);
        var took = new double[Frames];
        var bytes = 0L;
        for (var i = -60; i < Frames; i++)
        {
            game.Clock.Advance(TimeSpan.FromSeconds(1 / 60.0)); // its timers are no part of the game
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
