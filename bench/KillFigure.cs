using System.Globalization;

namespace Fernhallow.Bench;

/// <summary>Kills the playing game again and again, every other time while it writes, and counts what the next start lacks. <c>--count</c>
/// tells how often.</summary>
public sealed class KillFigure : IFigure
{
    private const int Players = 8;

    /// <summary>In played seconds: after three the save begins, and then it takes a frame and a moment on the disk, while the game runs
    /// too fast.</summary>
    private const float Quiet = 4;

    private const float Most = 10;

    public string Name => "kills";
    public string Goal => "200 kills, half of them while something is written, lose no more than 10 s, and nothing after 3 quiet seconds";

    public string Measure()
    {
        var kills = Options.Number("--count", 200);
        var (lost, afterQuiet, quiet, found, halfWritten, broken) = (new List<float>(), 0, 0, 0, 0, 0);
        Parallel.For(0, Players, new ParallelOptions { MaxDegreeOfParallelism = Players }, player =>
        {
            var folder = Directory.CreateTempSubdirectory("killed").FullName;
            var random = new Random(player);
            Run? before = null;
            for (var kill = 0; kill <= kills / Players; kill++)
            {
                var run = Play(folder, random.Next(50, 8000), whileWriting: kill % 2 == 1, random.Next(0, 20));
                if (before != null)
                {
                    var firstLost = before.Writes.FirstOrDefault(w => w.Count > run.Found);
                    var loss = firstLost.Count > 0 ? before.End - firstLost.At : 0;
                    var silence = before.Writes.Count > 0 ? before.End - before.Writes[^1].At : 0;
                    lock (lost)
                    {
                        lost.Add(loss);
                        if (run.Found > 0) found++;
                        if (silence > Quiet) quiet++;
                        if (silence > Quiet && loss > 0) afterQuiet++;
                    }
                }
                lock (lost)
                {
                    // What SQLite keeps for going back is there only in the middle of a writing.
                    if (new FileInfo(Path.Combine(folder, "preferences.db-journal")) is { Exists: true, Length: > 0 }) halfWritten++;
                    broken += Directory.GetFiles(folder, "*.broken-*").Length;
                }
                before = run;
            }
            Directory.Delete(folder, recursive: true);
        });
        if (lost.Max() > Most || afterQuiet > 0 || found < lost.Count / 2 || broken > 0) Environment.ExitCode = 1;
        return $"{lost.Count} kills, {halfWritten} of them in the middle of a writing, {lost.Max():0.0} s lost at most, "
            + $"{lost.Average():0.0} s on average; {afterQuiet} of {quiet} lost something after quiet seconds, {broken} files were damaged";
    }

    /// <param name="whileWriting">The kill waits for the next writing, and for a few milliseconds more.</param>
    private static Run Play(string folder, int milliseconds, bool whileWriting, int more)
    {
        using var process = OwnProcess.Start(KilledGame.Argument, folder);
        var run = new Run { Found = Read(process.StandardOutput.ReadLine()!).Count };
        var due = Task.Delay(milliseconds);
        var killer = whileWriting ? null : Kill(due);
        while (process.StandardOutput.ReadLine() is { } line)
        {
            if (line.Split(' ').Length < 3) break; // cut off in the middle
            var (what, count, at) = Read(line);
            run.End = at;
            if (what == "wrote") run.Writes.Add((count, at));
            if (what == "writing" && due.IsCompleted) killer ??= Kill(Task.Delay(more));
        }
        killer?.Wait();
        process.WaitForExit();
        return run;

        Task Kill(Task after) => after.ContinueWith(_ => process.Kill(), TaskScheduler.Default);
    }

    private static (string What, int Count, float At) Read(string line)
    {
        var parts = line.Split(' ');
        return (parts[0], int.Parse(parts[1], CultureInfo.InvariantCulture),
            float.TryParse(parts[2], CultureInfo.InvariantCulture, out var at) ? at : 0);
    }

    private sealed class Run
    {
        internal int Found { get; init; }
        internal float End { get; set; }
        internal List<(int Count, float At)> Writes { get; } = [];
    }
}
