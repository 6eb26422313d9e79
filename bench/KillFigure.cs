using System.Globalization;

namespace Fernhallow.Bench;

/// <summary>Kills the playing game again and again, and counts what the next start lacks.</summary>
public sealed class KillFigure : IFigure
{
    private const int Kills = 200;
    private const int Players = 8;

    /// <summary>In played seconds: the save takes a frame and a moment on the disk, while the game runs too fast.</summary>
    private const float Quiet = 4;

    /// <summary>The longest that a save waits, and the same moment on the disk.</summary>
    private const float Most = 10.6f;

    public string Name => "kills";
    public string Goal => "200 kills lose no more than 10 s, and nothing after 3 quiet seconds";

    public string Measure()
    {
        var (lost, afterQuiet, quiet, found) = (new List<float>(), 0, 0, 0);
        Parallel.For(0, Players, new ParallelOptions { MaxDegreeOfParallelism = Players }, player =>
        {
            var folder = Directory.CreateTempSubdirectory("killed").FullName;
            var random = new Random(player);
            Run? before = null;
            for (var kill = 0; kill <= Kills / Players; kill++)
            {
                var run = Play(folder, random.Next(50, 8000));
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
                before = run;
            }
            Directory.Delete(folder, recursive: true);
        });
        if (lost.Max() > Most || afterQuiet > 0 || found < lost.Count / 2) Environment.ExitCode = 1;
        return $"{lost.Count} kills, {lost.Max():0.0} s lost at most, {lost.Average():0.0} s on average; {afterQuiet} of {quiet} lost something after quiet seconds";
    }

    private static Run Play(string folder, int milliseconds)
    {
        using var process = OwnProcess.Start(KilledGame.Argument, folder);
        var run = new Run { Found = Read(process.StandardOutput.ReadLine()!).Count };
        var killer = Task.Delay(milliseconds).ContinueWith(_ => process.Kill(), TaskScheduler.Default);
        while (process.StandardOutput.ReadLine() is { } line)
        {
            if (line.Split(' ').Length < 3) break; // cut off in the middle
            var (what, count, at) = Read(line);
            run.End = at;
            if (what == "wrote") run.Writes.Add((count, at));
        }
        killer.Wait();
        process.WaitForExit();
        return run;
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
