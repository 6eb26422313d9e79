using System.Globalization;

namespace Fernhallow.Bench;

/// <summary>
/// Records the sound of the game, and checks it. Some recordings contain the evenings of a simulated player. The others contain a village
/// without a player: one hour at each time of day, and two hours in the evening. Each recording leaves a list of its sounds and a
/// spectrogram in <c>artifacts</c>.
/// </summary>
public sealed class ListenBenchmark : IBenchmark
{
    internal const string ChildArgument = "--listen";

    private static readonly string[] _stretches =
        ["evening-19", "day-1", "day-3", "day-8", "hour-1", "hour-7", "hour-13", "hour-18", "hour-21"];

    public string Name => "listen";
    public string Goal => "the village 6 dB softer than the music, and louder in at most 30 % of the time; the same piece again after twelve minutes, " +
        "in the evening after twenty; each piece ends or fades out; no music in a quarter to a half of the time; " +
        "tones only after actions of the player, at most eight a minute, and in the key of the music; " +
        "85 % of the sales and of each voice's words heard over the music on small speakers; no sample too loud; mixing in under 2 % of the time";

    public string Measure()
    {
        var heard = _stretches.AsParallel().AsOrdered().WithDegreeOfParallelism(4).Select(static s => BenchProcess.Run(ChildArgument, s))
            .ToArray();
        foreach (var line in heard.SelectMany(static h => h.Lines)) Console.WriteLine(line);
        var failed = heard.Count(static h => h.HasFailed);
        if (failed > 0) Environment.ExitCode = 1;
        return $"{heard.Length - failed} of {heard.Length} recordings have no errors; see artifacts/heard-*.png";
    }

    internal static void Listen(string stretch)
    {
        Log.Output = null;
        var number = int.Parse(stretch.Split('-')[1], CultureInfo.InvariantCulture);
        using var recording = stretch.Split('-')[0] switch
        {
            "day" => Visit(stretch, number),
            "evening" => Watch(stretch, number, minutes: 125), // two hours of the evening, and the first five minutes of the night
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

    /// <summary>Records a village with one building of each kind and all neighbours, in which nobody plays.</summary>
    private static Recording Watch(string name, int hour, int minutes)
    {
        GameSetup.Register();
        using var game = new HeadlessGame($"2026-05-01 {hour}:00", width: 1280, height: 720) { KeepsOnlyErrors = true };
        FullVillage.Enter(game);
        game.Run(2); // waits until the music of the title has faded out
        var recording = new Recording(name) { HasPlayer = false, SecondsUntilAgain = minutes > 60 ? 1200 : 720 };
        for (var frame = 0; frame < 3600 * minutes; frame++)
        {
            // the camera moves closer now and then
            if (frame % 3600 == 1800 && Camera.Main is { } camera) camera.OrthographicSize = frame % 7200 == 1800 ? 2 : 3.3f;
            // closes the daily gift and tips, because the time of day doesn't change while they are open
            if (frame % 600 == 0) MenuController.Instance.MenuSystem.CloseAll();
            game.Step();
            recording.AddFrame();
        }
        return recording;
    }
}
