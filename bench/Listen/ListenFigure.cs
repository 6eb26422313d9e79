using System.Globalization;

namespace Fernhallow.Bench;

/// <summary>
/// Three evenings of somebody who plays, and an hour of each time of day in a full village, heard by nobody. What began when stands in
/// lists, and pictures show it: time from left to right, low tones below, loudness on top.
/// </summary>
public sealed class ListenFigure : IFigure
{
    internal const string Part = "--listen";

    private static readonly string[] _stretches = ["day-1", "day-3", "day-8", "hour-1", "hour-7", "hour-13", "hour-18", "hour-21"];

    public string Name => "listen";
    public string Goal => "the village 6 dB below the music and louder in 30 % of the time at most, the same piece after twelve minutes, " +
        "a quarter of the time without music, nothing cut, mixing under 2 % of the time";

    public string Measure()
    {
        var heard = _stretches.AsParallel().AsOrdered().WithDegreeOfParallelism(4).Select(static s => OwnProcess.Run(Part, s)).ToArray();
        foreach (var line in heard.SelectMany(static h => h.Lines)) Console.WriteLine(line);
        var failed = heard.Count(static h => h.HasFailed);
        if (failed > 0) Environment.ExitCode = 1;
        return $"{heard.Length - failed} of {heard.Length} are as they should be; artifacts/heard-*.png";
    }

    internal static void Listen(string stretch)
    {
        Log.Output = null;
        var number = int.Parse(stretch.Split('-')[1], CultureInfo.InvariantCulture);
        using var recording = stretch.StartsWith("day", StringComparison.Ordinal) ? Visit(stretch, number) : Hour(stretch, number);
        var (figures, faults) = recording.End();
        Console.WriteLine(figures);
        foreach (var fault in faults) Console.WriteLine($"{"",-9} {fault}");
        if (faults.Count > 0) Environment.ExitCode = 1;
    }

    private static Recording Visit(string name, int day)
    {
        Recording? recording = null;
        using var player = new MonthPlayer(Habit.All.First(static h => h.Name == "evening"), null);
        foreach (var passed in player.Play(day - 1)) _ = passed;
        recording = new Recording(name);
        player.Listener = recording.Frame;
        foreach (var passed in player.Play(day, from: day)) _ = passed;
        return recording;
    }

    /// <summary>With one house of each kind and all neighbours, and a player who only looks.</summary>
    private static Recording Hour(string name, int hour)
    {
        GameSetup.Register();
        using var game = new HeadlessGame($"2026-05-01 {hour}:00", width: 1280, height: 720) { KeepsOnlyErrors = true };
        FullVillage.Enter(game);
        var recording = new Recording(name);
        for (var frame = 0; frame < 3600 * 60; frame++)
        {
            if (frame % 3600 == 1800 && Camera.Main is { } camera) camera.LensSize = frame % 7200 == 1800 ? 2 : 3.3f; // now and then closer
            game.Step();
            recording.Frame();
        }
        return recording;
    }
}
