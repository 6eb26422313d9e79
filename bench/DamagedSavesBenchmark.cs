/*
 * Splits the seeds among as many child processes as there are processors, and collects what they
 * print. Measure passes the first seed and the number of starts in the order in which Start takes
 * them. Start prints a line for each failed seed, and Measure counts the lines that begin with
 * "seed".
 */
using System.Diagnostics;

namespace Fernhallow.Bench;

/// <summary>
/// Starts the game with thousands of damaged saves. <c>--seed</c> chooses the first save, and <c>--count</c> the number of starts. The
/// program ends with an error if a start fails.
/// </summary>
public sealed class DamagedSavesBenchmark : IBenchmark
{
    internal const string ChildArgument = "--damaged-saves";

    public string Name => "damaged-saves";
    public string Goal => "every start opens a playable village with all neighbours and buildings that any copy of the save contains";

    public string Measure()
    {
        var (seed, count) = (Options.Number("--seed", 1), Options.Number("--count", 10_000));
        var began = Stopwatch.GetTimestamp();
        var messages = new List<string>();
        var players = Environment.ProcessorCount;
        Parallel.For(0, players, new ParallelOptions { MaxDegreeOfParallelism = players }, player =>
        {
            // Neighbouring ranges share their border, so no seed is left out or used twice: 10
            // starts for 4 processes give 0-2, 2-5, 5-7 and 7-10. The product is a long because it
            // could overflow an int.
            var (from, to) = ((int)((long)count * player / players), (int)((long)count * (player + 1) / players));
            var (answer, hasFailed) = BenchProcess.Run(ChildArgument, $"{seed + from}", $"{to - from}");
            lock (messages)
            {
                messages.AddRange(answer.Where(static l => l.StartsWith("seed", StringComparison.Ordinal)));
                if (hasFailed) messages.Add($"the process with the starts from seed {seed + from} on has failed");
            }
        });
        foreach (var message in messages) Console.WriteLine(message);
        if (messages.Count > 0) Environment.ExitCode = 1;
        return $"{count - messages.Count} of {count} starts succeeded, in {Stopwatch.GetElapsedTime(began).TotalSeconds:0} s";
    }

    internal static void Start(int seed, int count)
    {
        var undamagedSave = DamagedSaves.Prepare();
        for (var i = 0; i < count; i++)
        {
            // A message has to stay on one line, because the parent drops lines without the
            // prefix.
            if (DamagedSaves.Try(undamagedSave, seed + i) is { } message) Console.WriteLine(message.ReplaceLineEndings(" "));
        }
        Directory.Delete(undamagedSave, recursive: true);
    }
}
