using System.Diagnostics;
using System.Globalization;

namespace Fernhallow.Bench;

/// <summary>
/// Puts the game aside, and sets the clock, at every quarter of a second of the first play and of all that comes later, in
/// <c>--processes</c> at once; the program ends with an error when something didn't come to its end. <c>--every 40</c> tries only each
/// fortieth of these moments, which takes a minute or two; <c>--of</c> and a part of a name keeps to one lesson or scene.
/// </summary>
public sealed class InterruptionsBenchmark : IBenchmark
{
    internal const string ChildArgument = "--interruptions";

    private const float StepSeconds = 0.25f;

    public string Name => "interruptions";
    public string Goal => "the first play and every lesson come to their end";

    public string Measure()
    {
        var (began, shares) = (Stopwatch.GetTimestamp(), Options.Number("--processes", Environment.ProcessorCount));
        var (played, faults) = (0, 0);
        Parallel.For(0, shares, new ParallelOptions { MaxDegreeOfParallelism = shares }, share =>
        {
            var (told, hasFailed) = BenchProcess.Run([ChildArgument, $"{share}", $"{shares}", .. Environment.GetCommandLineArgs().Skip(1)]);
            foreach (var fault in told.SkipLast(1)) Console.WriteLine(fault);
            Interlocked.Add(ref faults, hasFailed ? told.Length + 1 : told.Length - 1);
            if (!hasFailed) Interlocked.Add(ref played, int.Parse(told[^1], CultureInfo.InvariantCulture));
        });
        if (faults > 0) Environment.ExitCode = 1;
        return $"{played} interruptions, {faults} went wrong, in {Stopwatch.GetElapsedTime(began).TotalSeconds:0} s";
    }

    /// <summary>Tells what went wrong, a line each, and then how often it has tried.</summary>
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
