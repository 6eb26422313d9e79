using System.Globalization;

namespace Fernhallow.Bench;

/// <summary>
/// Three evenings of somebody who plays, an hour of each time of day in a full village, and two hours of its evening, heard by nobody. What
/// began when stands in lists, and pictures show it: time from left to right, low tones below, loudness on top.
/// </summary>
public sealed class ListenBenchmark : IBenchmark
{
    internal const string ChildArgument = "--listen";

    private static readonly string[] _stretches =
        ["evening-19", "day-1", "day-3", "day-8", "hour-1", "hour-7", "hour-13", "hour-18", "hour-21"];

    public string Name => "listen";
    public string Goal => "the village 6 dB below the music and louder in 30 % of the time at most, the same piece after twelve minutes " +
        "and in an evening after twenty, each with its end or a fade, a quarter to nearly a half of the time without music, " +
        "no tone without a hand and eight a minute at most, nothing cut, mixing under 2 % of the time";

    public string Measure()
    {
        var heard = _stretches.AsParallel().AsOrdered().WithDegreeOfParallelism(4).Select(static s => BenchProcess.Run(ChildArgument, s))
            .ToArray();
        foreach (var line in heard.SelectMany(static h => h.Lines)) Console.WriteLine(line);
        var failed = heard.Count(static h => h.HasFailed);
        if (failed > 0) Environment.ExitCode = 1;
        return $"{heard.Length - failed} of {heard.Length} are as they should be; artifacts/heard-*.png";
    }

    internal static void Listen(string stretch)
    {
        Log.Output = null;
        var number = int.Parse(stretch.Split('-')[1], CultureInfo.InvariantCulture);
        using var recording = stretch.Split('-')[0] switch
        {
            "day" => Visit(stretch, number),
            "evening" => Watch(stretch, number, minutes: 125), // with the first minutes of the night
            _ => Watch(stretch, number, minutes: 60),
        };
        var (figures, faults) = recording.Finish();
        Console.WriteLine(figures);
        foreach (var fault in faults) Console.WriteLine($"{"",-10} {fault}");
        if (faults.Count > 0) Environment.ExitCode = 1;
    }

    private static Recording Visit(string name, int day)
    {
        Recording? recording = null;
        using var player = new MonthPlayer(PlayerProfile.All.First(static h => h.Name == "evening"), null);
        foreach (var passed in player.Play(day - 1)) _ = passed;
        recording = new Recording(name);
        player.FrameEnded = recording.AddFrame;
        foreach (var passed in player.Play(day, from: day)) _ = passed;
        return recording;
    }

    /// <summary>With one house of each kind and all neighbours, and a player who only looks.</summary>
    private static Recording Watch(string name, int hour, int minutes)
    {
        GameSetup.Register();
        using var game = new HeadlessGame($"2026-05-01 {hour}:00", width: 1280, height: 720) { KeepsOnlyErrors = true };
        FullVillage.Enter(game);
        game.Run(2); // the title's music fades
        var recording = new Recording(name) { HasPlayer = false, SecondsUntilAgain = minutes > 60 ? 1200 : 720 };
        for (var frame = 0; frame < 3600 * minutes; frame++)
        {
            // now and then closer
            if (frame % 3600 == 1800 && Camera.Main is { } camera) camera.OrthographicSize = frame % 7200 == 1800 ? 2 : 3.3f;
            if (frame % 600 == 0) MenuController.Instance.MenuSystem.CloseAll(); // today's gift, or a tip: while they wait, no hour ends
            game.Step();
            recording.AddFrame();
        }
        return recording;
    }
}
