using System.Diagnostics;
using System.Globalization;

namespace Fernhallow.Bench;

/// <summary>
/// Interrupts the main tutorial, and all tutorials and stories after it, once in every quarter of a second: the game is paused, or the
/// clock is changed. <c>--processes</c> sets how many games run at once. <c>--every 40</c> tries only every fortieth interruption, which
/// takes a minute or two. <c>--of NAME</c> plays only tutorials and stories with this text in their name. The program ends with an error if
/// a tutorial or story never ends.
/// </summary>
public sealed class InterruptionsBenchmark : IBenchmark
{
    internal const string ChildArgument = "--interruptions";

    private const float StepSeconds = 0.25f;

    public string Name => "interruptions";
    public string Goal => "the first play and all tutorials come to their end";

    public string Measure()
    {
        var (began, shares) = (Stopwatch.GetTimestamp(), Options.Number("--processes", Environment.ProcessorCount));
        var (played, faults) = (0, 0);
        Parallel.For(0, shares, new ParallelOptions { MaxDegreeOfParallelism = shares }, share =>
        {
            var (output, hasFailed) = BenchProcess.Run([ChildArgument, $"{share}", $"{shares}", .. Environment.GetCommandLineArgs().Skip(1)]);
            foreach (var fault in output.SkipLast(1)) Console.WriteLine(fault);
            Interlocked.Add(ref faults, hasFailed ? output.Length + 1 : output.Length - 1);
            if (!hasFailed) Interlocked.Add(ref played, int.Parse(output[^1], CultureInfo.InvariantCulture));
        });
        if (faults > 0) Environment.ExitCode = 1;
        return $"{played} interruptions, {faults} went wrong, in {Stopwatch.GetElapsedTime(began).TotalSeconds:0} s";
    }

    /// <summary>Prints a line for each error, and then the number of interruptions.</summary>
    internal static void Play(int share, int shares)
    {
        Log.Output = null;
        var (every, of, played) = (Options.Number("--every", 1), Options.Text("--of", ""), 0);
        var kinds = Interruption.All;
        foreach (var scene in InterruptionTest.All.Where(s => s.Name.Contains(of, StringComparison.Ordinal)))
        {
            for (var i = share; ; i += shares, played++)
            {
                var (interruption, after) = (kinds[i % kinds.Count], i * every / kinds.Count * StepSeconds);
                var (fault, wasInterrupted) = scene.Play(interruption, after);
                if (fault != null)
                {
                    Console.WriteLine(string.Create(CultureInfo.InvariantCulture,
                        $"{scene}, {interruption} after {after:0.00} s: {fault.ReplaceLineEndings(" | ")}"));
                }
                if (!wasInterrupted) break;
            }
        }
        Console.WriteLine(played);
    }
}
