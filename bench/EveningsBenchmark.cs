using System.Diagnostics;
using System.Globalization;

namespace Fernhallow.Bench;

/// <summary>
/// Plays many evenings with the save system alone, while people and programs copy, remove and damage the files in between. <c>--count</c>
/// sets the number of evenings, and <c>--seed</c> the seed of the first simulation. With a seed but no count, only one simulation is
/// played. The program ends with an error if a village is lost.
/// </summary>
public sealed class EveningsBenchmark : IBenchmark
{
    internal const string ChildArgument = "--evenings";

    /// <summary>Largest number of examples that are printed for each kind of error.</summary>
    private const int MaxReported = 3;

    public string Name => "evenings";
    public string Goal => "in 50,000 evenings, no save is lost, and the player is told about each other village";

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
                if (hasFailed) answers.Add($"stories failed\t\tthe process with the stories from seed {seed + from} on has failed");
            }
        });
        var faults = answers.Select(static a => a.Split('\t')).GroupBy(static a => a[0]).OrderByDescending(static f => f.Count()).ToArray();
        var shortest = faults.SelectMany(static f => f.OrderBy(static s => s.Length).Take(MaxReported));
        foreach (var fault in shortest.AsParallel().AsOrdered().Select(ReplayAlone))
            Console.WriteLine(string.Join("\n  ", fault[2..]));
        if (!faults.All(static f => EveningsChecker.IsSurprise(f.Key))) Environment.ExitCode = 1;
        var found = string.Join(", ", faults.Select(static f => $"{f.Count()} × {f.Key}").DefaultIfEmpty("no errors"));
        return string.Create(CultureInfo.InvariantCulture,
            $"{stories * EveningsSimulation.EveningCount:N0} evenings in {Stopwatch.GetElapsedTime(began).TotalSeconds:0} s: {found}");
    }

    /// <summary>Prints a line for each error. If only one simulation is played, it is reduced to the steps that the error needs.</summary>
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

    /// <summary>
    /// Repeats a simulation with an error in a new process, which reduces it to the steps that the error needs. If the error doesn't happen
    /// again, returns the old result. This is possible because the order of two starts in the same second is random.
    /// </summary>
    private static string[] ReplayAlone(string[] fault) =>
        fault[1].Length > 0 && BenchProcess.Run(MemoryFolder(), ChildArgument, fault[1], "1").Lines is [var shorter] ? shorter.Split('\t')
        : fault;

    /// <summary>Removes all steps without which the error still happens: first half of them at once, then smaller groups.</summary>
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

    /// <summary>
    /// Uses a folder in memory, because the game waits for the disk after each save. On a real disk that would take most of the time.
    /// </summary>
    private static (string, string)[] MemoryFolder() => Directory.Exists("/dev/shm") ? [("TMPDIR", "/dev/shm")] : [];
}
