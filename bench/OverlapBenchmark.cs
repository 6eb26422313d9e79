using System.Diagnostics;

namespace Fernhallow.Bench;

/// <summary>
/// Lets everything that wants the player meet everything else, in <c>--processes</c> at once; the program ends with an error when a meeting
/// went wrong. <c>--of</c> and a part of a name keeps to the meetings of one.
/// </summary>
public sealed class OverlapBenchmark : IBenchmark
{
    internal const string ChildArgument = "--meetings";

    public string Name => "meetings";
    public string Goal => "all end well";

    public string Measure()
    {
        var (began, shares, faults) = (Stopwatch.GetTimestamp(), Options.Number("--processes", Environment.ProcessorCount), 0);
        var of = Options.Text("--of", "");
        Parallel.For(0, shares, new ParallelOptions { MaxDegreeOfParallelism = shares }, share =>
        {
            var (told, hasFailed) = BenchProcess.Run(ChildArgument, $"{share}", $"{shares}", of);
            foreach (var fault in told) Console.WriteLine(fault);
            Interlocked.Add(ref faults, hasFailed ? told.Length + 1 : told.Length);
        });
        if (faults > 0) Environment.ExitCode = 1;
        return $"{ChoosePairs(of).Count()} meetings, {faults} went wrong, in {Stopwatch.GetElapsedTime(began).TotalSeconds:0} s";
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
