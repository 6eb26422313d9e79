/*
 * Measure runs in the parent process and gives each child a range of seeds; Start is the work for
 * one such range. They are connected only by text: the child writes a line for each fault, and the
 * parent keeps those that begin with "seed". A fault sets the exit code of the parent, but the
 * summary is still returned.
 */
using System.Diagnostics;
using Fernhallow.Game.Tests;

namespace Fernhallow.Bench;

/// <summary>
/// Starts the game on thousands of damaged saves. <c>--seed</c> tells the first one, <c>--count</c> how many; the program ends with an
/// error when one of the starts fails.
/// </summary>
public sealed class DamagedSavesFigure : IFigure
{
    internal const string Part = "--damaged-saves";

    public string Name => "damaged-saves";
    public string Goal => "every start ends in a playable village that has all that could be read";

    public string Measure()
    {
        var (seed, count) = (Options.Number("--seed", 1), Options.Number("--count", 10_000));
        var began = Stopwatch.GetTimestamp();
        var faults = new List<string>();
        var players = Environment.ProcessorCount;
        // Each iteration only waits for its child, so there is one thread for each process.
        Parallel.For(0, players, new ParallelOptions { MaxDegreeOfParallelism = players }, player =>
        {
            var (from, to) = ((int)((long)count * player / players), (int)((long)count * (player + 1) / players));
            var program = Environment.ProcessPath!;
            string[] arguments = [Part, $"{seed + from}", $"{to - from}"];
            // Under the dotnet host the path of the process is the host's, which needs the
            // assembly as its first argument.
            if (Path.GetFileNameWithoutExtension(program) == "dotnet") arguments = [typeof(DamagedSavesFigure).Assembly.Location, .. arguments];
#pragma warning disable RS0030 // the game is one for each process
            using var process = Process.Start(new ProcessStartInfo(program, arguments) { RedirectStandardOutput = true })!;
#pragma warning restore RS0030
            // The output is read before the wait for the exit, because a child blocks when the
            // pipe is full and would never end.
            var answer = process.StandardOutput.ReadToEnd().Split('\n', StringSplitOptions.RemoveEmptyEntries);
            process.WaitForExit();
            // The iterations run on several threads, and a List can't be changed by two of them at
            // once.
            lock (faults)
            {
                faults.AddRange(answer.Where(static l => l.StartsWith("seed", StringComparison.Ordinal)));
                if (process.ExitCode != 0) faults.Add($"the starts from seed {seed + from} on broke off");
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
            // The seed alone selects the damage to try, so a single start can be repeated with its
            // seed and a count of 1.
            if (DamagedSaves.Try(sound, seed + i) is { } fault) Console.WriteLine(fault.ReplaceLineEndings(" "));
        }
        Directory.Delete(sound, recursive: true);
    }
}
