using System.Diagnostics;
using System.Globalization;
using System.Text.Json.Nodes;

namespace Fernhallow.Bench;

/// <summary>
/// Kills the running game again and again, and measures how much progress the next start has lost. In two of three cases the game is killed
/// while it writes a file. <c>--count</c> sets the number of kills.
/// </summary>
public sealed class KillBenchmark : IBenchmark
{
    private const int Players = 8;

    /// <summary>
    /// If the last change is this many seconds old when the game is killed, it must not be lost. The game saves three seconds after a
    /// change, and writing the file takes up to one second.
    /// </summary>
    private const float QuietSeconds = 4;

    private const float MaxLostSeconds = 10;

    /// <summary>
    /// Longest delay between the beginning of a write and the kill. Writing takes longer than this, so the file is still incomplete.
    /// </summary>
    private const int MaxWaitMicroseconds = 600;

    private static readonly string[] _targets =
    [
        WriteWatch.Preferences, WriteWatch.Card, WriteWatch.Preferences, WriteWatch.Villages, WriteWatch.Token, WriteWatch.Preferences,
        WriteWatch.Photos, WriteWatch.Accounts,
    ];

    private static readonly byte[] _endOfPng = [(byte)'I', (byte)'E', (byte)'N', (byte)'D', 0xae, 0x42, 0x60, 0x82];

    public string Name => "kills";
    public string Goal => "200 kills, half of them during a write, lose at most 10 s of play, and nothing after 3 s without changes";

    public string Measure()
    {
        var kills = Options.Number("--count", 200);
        var (lost, faults, hit) = (new List<float>(), new List<string>(), new Dictionary<string, int>());
        var (afterQuiet, quiet) = (0, 0);
        Parallel.For(0, Players, new ParallelOptions { MaxDegreeOfParallelism = Players }, player =>
        {
            var folder = Directory.CreateTempSubdirectory("killed").FullName;
            var random = new Random(player);
            var (before, lasting) = (new Run(), new Dictionary<string, string>());
            var end = kills * (player + 1) / Players;
            // one more start than kills, because the last start only checks the save
            for (var kill = kills * player / Players; kill <= end; kill++)
            {
                var run = Play(folder, random, kill % 3 == 0 || kill == end ? null : _targets[kill * 2 / 3 % _targets.Length]);
                lock (lost)
                {
                    if (run.Interrupted != null && kill < end) hit[run.Interrupted] = hit.GetValueOrDefault(run.Interrupted) + 1;
                    if (run.Found is { } found)
                    {
                        var firstLost = before.Writes.FirstOrDefault(w => w.Count > found);
                        var loss = firstLost.Count > 0 ? before.End - firstLost.At : 0;
                        var silence = before.Writes.Count > 0 ? before.End - before.LastChange : 0;
                        lost.Add(loss);
                        if (silence > QuietSeconds) quiet++;
                        if (silence > QuietSeconds && loss > 0) afterQuiet++;
                    }
                    faults.AddRange(CheckFolder(folder, lasting, run).Select(f => $"player {player}, kill {kill}: {f}"));
                }
                if (run.Found != null) before = run; // Found is null if the game was killed before it was playable
            }
            Directory.Delete(folder, recursive: true);
        });
        foreach (var fault in faults) Console.WriteLine(fault);
        if (lost.Max() > MaxLostSeconds || afterQuiet > 0 || hit.Values.Sum() < kills / 2 || faults.Count > 0) Environment.ExitCode = 1;
        var writings = string.Join(", ", hit.OrderByDescending(static h => h.Value).Select(static h => $"{h.Value} of {h.Key}"));
        return $"{kills} kills, {hit.Values.Sum()} of them during a write ({writings}), {lost.Max():0.0} s lost at most, "
            + $"{lost.Average():0.0} s on average; {afterQuiet} of {quiet} lost something after seconds without changes, {faults.Count} other errors";
    }

    /// <param name="aim">Kind of file that the game has to write when it is killed; null for any moment.</param>
    private static Run Play(string folder, Random random, string? aim)
    {
        Process? process = null;
        var run = new Run();
        var (wait, isDue) = (random.Next(0, MaxWaitMicroseconds), false); // isDue becomes true when the game may be killed
        var (any, soon) = (random.Next(50, 8000), random.Next(0, 2000));
        using var watch = new WriteWatch(folder, kind =>
        {
            if (kind != aim || !Volatile.Read(ref isDue)) return;
            var seen = Stopwatch.GetTimestamp();
            while (Stopwatch.GetElapsedTime(seen).TotalMicroseconds < wait) Thread.SpinWait(10);
            Volatile.Read(ref process)?.Kill();
        });
        Volatile.Write(ref process, BenchProcess.Start(KilledGame.ChildArgument, folder, aim ?? ""));
        using (process)
        {
            while (process.StandardOutput.ReadLine() is { } line)
            {
                // the line is incomplete, because the game was killed while it printed the line
                if (line.Split(' ') is not [var what, var number, var time]) break;
                var count = int.Parse(number, CultureInfo.InvariantCulture);
                run.End = float.TryParse(time, CultureInfo.InvariantCulture, out var at) ? at : 0;
                if (what == "found")
                {
                    run.Found = count;
                    _ = Task.Delay(aim == null ? any : soon).ContinueWith(_ => Volatile.Write(ref isDue, true), TaskScheduler.Default);
                    // If aim is null, the game is killed at a random moment. Otherwise this is a timeout, in case the game never writes a
                    // file of this kind.
                    _ = Task.Delay(aim == null ? any : 12_000).ContinueWith(_ => Kill(process), TaskScheduler.Default);
                }
                if (what is "wrote" or "changed") run.LastChange = run.End;
                if (what == "wrote") run.Writes.Add((count, run.End));
                if (what.Split(':') is [var thing, var name]) run.Lasting.Add((thing, name));
            }
            process.WaitForExit();
        }
        run.Interrupted = watch.FindInterrupted();
        return run;
    }

    private static void Kill(Process process)
    {
        try
        {
            process.Kill();
        }
        catch (InvalidOperationException)
        {
            // the process has ended already
        }
    }

    /// <param name="lasting">Values that earlier starts have found. Each later start has to find the same ones.</param>
    private static List<string> CheckFolder(string folder, Dictionary<string, string> lasting, Run run)
    {
        var faults = new List<string>();
        foreach (var state in SavedFiles.In(folder))
        {
            try
            {
                SavedFiles.Read(state);
            }
            catch (InvalidDataException)
            {
                faults.Add($"{Path.GetFileName(state)} is damaged");
            }
        }
        foreach (var (thing, name) in run.Lasting)
        {
            if (!lasting.TryAdd(thing, name) && lasting[thing] != name) faults.Add($"the {thing} has changed");
        }
        if (lasting.TryGetValue("sender", out var sender))
        {
            var copy = new VersionedTextStore(Path.Combine(folder, "accounts", "games")).Read(sender);
            if (copy == null || ServiceJson.Read<JsonObject>(copy) == null) faults.Add("the uploaded village is lost");
        }
        var album = Path.Combine(folder, App.ProductName);
        foreach (var picture in Directory.Exists(album) ? Directory.GetFiles(album, "*.png") : [])
        {
            if (!File.ReadAllBytes(picture).AsSpan().EndsWith(_endOfPng)) faults.Add("the album contains an incomplete photo");
            File.Delete(picture);
        }
        return faults;
    }

    private sealed class Run
    {
        /// <summary>The saved number at the start. Null if the game was killed before it was playable.</summary>
        internal int? Found { get; set; }
        internal float End { get; set; }

        /// <summary>
        /// Time of the last change to any saved value, also by neighbours. Each change restarts the delay after which the game saves.
        /// </summary>
        internal float LastChange { get; set; }
        internal List<(int Count, float At)> Writes { get; } = [];
        internal List<(string Thing, string Name)> Lasting { get; } = [];
        internal string? Interrupted { get; set; }
    }
}
