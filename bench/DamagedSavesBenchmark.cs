using System.Diagnostics;

namespace Fernhallow.Bench;

/// <summary>
/// Starts the game on thousands of damaged saves. <c>--seed</c> tells the first one, <c>--count</c> how many; the program ends with an
/// error when one of the starts fails.
/// </summary>
public sealed class DamagedSavesBenchmark : IBenchmark
{
    internal const string ChildArgument = "--damaged-saves";

    public string Name => "damaged-saves";
    public string Goal => "every start ends in a playable village with everybody and everything that any copy has";

    public string Measure()
    {
        var (seed, count) = (Options.Number("--seed", 1), Options.Number("--count", 10_000));
        var began = Stopwatch.GetTimestamp();
        var faults = new List<string>();
        var players = Environment.ProcessorCount;
        Parallel.For(0, players, new ParallelOptions { MaxDegreeOfParallelism = players }, player =>
        {
            var (from, to) = ((int)((long)count * player / players), (int)((long)count * (player + 1) / players));
            var (answer, hasFailed) = BenchProcess.Run(ChildArgument, $"{seed + from}", $"{to - from}");
            lock (faults)
            {
                faults.AddRange(answer.Where(static l => l.StartsWith("seed", StringComparison.Ordinal)));
                if (hasFailed) faults.Add($"the starts from seed {seed + from} on broke off");
            }
        });
        foreach (var fault in faults) Console.WriteLine(fault);
        if (faults.Count > 0) Environment.ExitCode = 1;
        return $"{count - faults.Count} of {count} starts are fine, in {Stopwatch.GetElapsedTime(began).TotalSeconds:0} s";
    }

    internal static void Start(int seed, int count)
    {
        var sound = DamagedSaves.Prepare();
        for (var i = 0; i < count; i++)
        {
            if (DamagedSaves.Try(sound, seed + i) is { } fault) Console.WriteLine(fault.ReplaceLineEndings(" "));
        }
        Directory.Delete(sound, recursive: true);
    }
}
