using System.Diagnostics;
using SkiaSharp;

namespace Fernhallow.Bench;

/// <summary>
/// Measures a village in which all fourteen neighbours live and work, with their clothes, three moments, and all counters and buttons.
/// </summary>
public sealed class NeighboursBenchmark : IBenchmark
{
    public string Name => "neighbours";
    public string Goal => "under 3 ms and 4 KB a frame for a full village with 14 dressed neighbours, three moments and all buttons; loading the neighbours takes under 100 ms";

    public string Measure()
    {
        Load(false); // warms up
        var (empty, full) = (double.MaxValue, double.MaxValue);
        for (var i = 0; i < 5; i++) (empty, full) = (Math.Min(empty, Load(false)), Math.Min(full, Load(true)));
        using var game = VillageStart.Prepare(Save);
        VillageStart.Load(game);
        game.Run(60);
        MenuController.Instance.MenuSystem.CloseAll(); // closes the daily gift
        FullVillage.ShowMoments();
        game.Run(5);
        var (milliseconds, bytes) = VillageBenchmark.Play(game);
        FramePainter.UsesScaledSpriteCache = false;
        var (onCard, cardBytes) = VillageBenchmark.Play(game, static () => Record(static c => Loop.Draw(c, 1280, 720)));
        // Recording the commands needs memory that the game doesn't need with a graphics card.
        cardBytes -= Timing.Measure(static () => Record(static _ => { })).Bytes;
        FramePainter.UsesScaledSpriteCache = true;
        var busy = CharactersManager.Instance!.CharactersInScene.Count(static c => c.State == CharacterState.DoingRequest);
        return $"{onCard:0.00} ms and {cardBytes} bytes a frame with a graphics card, {milliseconds:0.00} ms and {bytes} bytes without one, while {busy} neighbours work; loading the neighbours takes {full - empty:0} ms";
    }

    /// <summary>Records the drawing commands that a graphics card would receive.</summary>
    private static void Record(Action<SKCanvas> draw)
    {
        using var recorder = new SKPictureRecorder();
        draw(recorder.BeginRecording(SKRect.Create(1280, 720)));
        using var picture = recorder.EndRecording();
    }

    private static void Save()
    {
        FullVillage.Save();
        FullVillage.SaveNeighbours();
    }

    private static double Load(bool withNeighbours)
    {
        using var game = VillageStart.Prepare(withNeighbours ? Save : FullVillage.Save);
        var began = Stopwatch.GetTimestamp();
        VillageStart.Load(game);
        return Stopwatch.GetElapsedTime(began).TotalMilliseconds;
    }
}
