/*
 * Compares the shortest of five loads of a village without neighbours to the shortest of five with
 * them, so the difference is what the neighbours add. A separate game on the full save is then run
 * for a while before its frames are measured, and the characters at work are counted afterwards.
 */
using System.Diagnostics;
using Fernhallow.Visitors;

namespace Fernhallow.Bench;

/// <summary>A village in which all fourteen neighbours live and work.</summary>
public sealed class NeighboursFigure : IFigure
{
    public string Name => "neighbours";
    public string Goal => "a full village with 14 at work under 3 ms and 4 KB a frame; loading them adds under 100 ms";

    public string Measure()
    {
        Load(false); // warms up
        var (empty, full) = (double.MaxValue, double.MaxValue);
        for (var i = 0; i < 5; i++) (empty, full) = (Math.Min(empty, Load(false)), Math.Min(full, Load(true)));
        using var game = Entrance.Prepare(Save);
        Entrance.Load(game);
        game.Run(60);
        var (milliseconds, bytes) = VillageFigure.Play(game);
        var busy = CharactersManager.Instance!.CharactersInScene.Count(static c => c.State == CharacterState.DoingRequest);
        return $"{milliseconds:0.00} ms and {bytes} bytes a frame with {busy} at work; loading them takes {full - empty:0} ms";
    }

    private static void Save()
    {
        FullVillage.Save();
        FullVillage.SaveNeighbours();
    }

    private static double Load(bool withNeighbours)
    {
        // Preparing the save stays outside the clock, which covers only the loading itself.
        using var game = Entrance.Prepare(withNeighbours ? Save : FullVillage.Save);
        var began = Stopwatch.GetTimestamp();
        Entrance.Load(game);
        return Stopwatch.GetElapsedTime(began).TotalMilliseconds;
    }
}
