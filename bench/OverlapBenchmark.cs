using System.Diagnostics;

namespace Fernhallow.Bench;

/// <summary>
/// Starts every pair of events that want the player's attention, such as a dialogue and a gift, at nearly the same time. <c>--processes</c>
/// sets how many games run at once, and <c>--of NAME</c> plays only pairs with this text in a name. The program ends with an error if two
/// events disturb each other.
/// </summary>
public sealed class OverlapBenchmark : IBenchmark
{
    internal const string ChildArgument = "--meetings";

    public string Name => "meetings";
    public string Goal => "no two events that want the player's attention disturb each other";

    public string Measure()
    {
        var (began, shares, faults) = (Stopwatch.GetTimestamp(), Options.Number("--processes", Environment.ProcessorCount), 0);
        var of = Options.Text("--of", "");
        Parallel.For(0, shares, new ParallelOptions { MaxDegreeOfParallelism = shares }, share =>
        {
            var (output, hasFailed) = BenchProcess.Run(ChildArgument, $"{share}", $"{shares}", of);
            foreach (var fault in output) Console.WriteLine(fault);
            Interlocked.Add(ref faults, hasFailed ? output.Length + 1 : output.Length);
        });
        if (faults > 0) Environment.ExitCode = 1;
        return $"{ChoosePairs(of).Count()} pairs, {faults} with errors, in {Stopwatch.GetElapsedTime(began).TotalSeconds:0} s";
    }

    internal static void Play(int share, int shares, string of)
    {
        Log.Output = null;
        foreach (var (i, (first, second, pause)) in ChoosePairs(of).Index())
        {
            if (i % shares == share && OverlapTest.RunBoth(first, second, pause) is { } fault)
                Console.WriteLine($"{first}, after {pause:0.0} s {second}: {fault.ReplaceLineEndings(" | ")}");
        }
    }

    private static IEnumerable<(AttentionSource First, AttentionSource Second, float Pause)> ChoosePairs(string of) =>
    AttentionSources.Pairs.Where(p =>
        p.First.Name.Contains(of, StringComparison.Ordinal) || p.Second.Name.Contains(of, StringComparison.Ordinal));
}
