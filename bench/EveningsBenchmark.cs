using System.Diagnostics;
using System.Globalization;

namespace Fernhallow.Bench;

/// <summary>
/// Plays evenings with the saves alone, while people and programs copy, remove and damage what lies there. <c>--count</c> tells how many,
/// <c>--seed</c> the first story; without a count that one is played alone. The program ends with an error when anything is lost.
/// </summary>
public sealed class EveningsBenchmark : IBenchmark
{
    internal const string ChildArgument = "--evenings";

    /// <summary>Of each kind of fault.</summary>
    private const int MaxReported = 3;

    public string Name => "evenings";
    public string Goal => "50,000 evenings, no village passed over in silence, no evening gone";

    public string Measure()
    {
        var seed = Options.Number("--seed", 1);
        var stories = Options.Number("--count", Options.Has("--seed") ? 1 : 50_000) / EveningsSimulation.EveningCount;
        stories = Math.Max(stories, 1);
        var began = Stopwatch.GetTimestamp();
        var answers = new List<string>();
        var players = Math.Min(Environment.ProcessorCount, stories);
        Parallel.For(0, players, new ParallelOptions { MaxDegreeOfParallelism = players }, player =>
        {
            var (from, to) = ((int)((long)stories * player / players), (int)((long)stories * (player + 1) / players));
            var (answer, hasFailed) = BenchProcess.Run(MemoryFolder(), ChildArgument, $"{seed + from}", $"{to - from}");
            lock (answers)
            {
                answers.AddRange(answer);
                if (hasFailed) answers.Add($"stories broken off\t\tthe stories from seed {seed + from} on broke off");
            }
        });
        var faults = answers.Select(static a => a.Split('\t')).GroupBy(static a => a[0]).OrderByDescending(static f => f.Count()).ToArray();
        var shortest = faults.SelectMany(static f => f.OrderBy(static s => s.Length).Take(MaxReported));
        foreach (var fault in shortest.AsParallel().AsOrdered().Select(ReplayAlone))
            Console.WriteLine(string.Join("\n  ", fault[2..]));
        if (!faults.All(static f => f.Key.StartsWith(EveningsChecker.SurprisePrefix, StringComparison.Ordinal))) Environment.ExitCode = 1;
        var found = string.Join(", ", faults.Select(static f => $"{f.Count()} × {f.Key}").DefaultIfEmpty("no fault"));
        return string.Create(CultureInfo.InvariantCulture,
            $"{stories * EveningsSimulation.EveningCount:N0} evenings in {Stopwatch.GetElapsedTime(began).TotalSeconds:0} s: {found}");
    }

    /// <summary>Tells a line for each fault. A story that is played alone is told as short as it can be.</summary>
    internal static void Play(int seed, int stories)
    {
        Log.Output = null;
        NumberText.UseCulture();
        for (var last = seed + stories; seed < last; seed++)
        {
            var steps = EveningStep.Write(seed);
            if (EveningsSimulation.Play(steps) is not { } fault) continue;
            if (stories == 1) fault = Shorten(steps, fault);
            Console.WriteLine(string.Join('\t', [fault.Kind, $"{seed}", $"seed {seed}: {fault.Message}", .. fault.Steps]));
        }
    }

    /// <summary>Two starts in the same second differ by chance, so now and then a story goes well the second time.</summary>
    private static string[] ReplayAlone(string[] fault) =>
        fault[1].Length > 0 && BenchProcess.Run(MemoryFolder(), ChildArgument, fault[1], "1").Lines is [var shorter] ? shorter.Split('\t')
        : fault;

    /// <summary>Leaves out whatever the fault doesn't need, first many steps at once.</summary>
    private static EveningsError Shorten(List<EveningStep> steps, EveningsError error)
    {
        for (var length = steps.Count / 2; length > 0; length /= 2)
        {
            for (var at = steps.Count - length; at >= 0; at = Math.Min(at, steps.Count) - length)
            {
                List<EveningStep> fewer = [.. steps[..at], .. steps[(at + length)..]];
                if (EveningsSimulation.Play(fewer) is { } same && same.Kind == error.Kind) (steps, error) = (fewer, same);
            }
        }
        return error;
    }

    /// <summary>Each save is written through to the disk, which takes most of the time where it is a real one.</summary>
    private static (string, string)[] MemoryFolder() => Directory.Exists("/dev/shm") ? [("TMPDIR", "/dev/shm")] : [];
}
