/*
 * Starts the built game nine times in succession and takes the time until each process reports its
 * first frame on standard error. The starts share one temporary data folder, which is deleted
 * after the last. If a start reports no frame, the measurement ends with a message instead of a
 * number.
 */
using System.Diagnostics;

namespace Fernhallow.Bench;

/// <summary>Measures how long a player waits for the window. Needs a display; <c>xvfb-run</c> provides one.</summary>
public sealed class StartBenchmark : IBenchmark
{
    private const int Starts = 9;

    public string Name => "start";
    public string Goal => "under 1 s from the start of the process to the first visible frame";

    public string Measure()
    {
        var data = Directory.CreateTempSubdirectory("start").FullName;
        var took = new List<double>();
        for (var i = 0; i < Starts; i++)
        {
            if (Start(data) is not { } milliseconds) return "no window opened: is there a display?";
            took.Add(milliseconds);
        }
        Directory.Delete(data, recursive: true);
        took.Sort();
        // Index 4 of the nine sorted times is the median, so a single slow start shows only in the
        // maximum.
        return $"{took[Starts / 2]:0} ms, at most {took[^1]:0} ms of {Starts} starts";
    }

    /// <summary>Starts the game in a process of its own. Its log can be read from the standard error output.</summary>
    internal static Process Run(params string[] arguments)
    {
        // The folder above the base directory names the build configuration, so the game must have
        // been built in the same one as this program.
        var configuration = new DirectoryInfo(AppContext.BaseDirectory).Parent!.Name;
        var program = Path.GetFullPath(
            Path.Combine(AppContext.BaseDirectory, $"../../../../src/Desktop/bin/{configuration}/net10.0/Fernhallow.dll"));
        var settings = File.ReadAllText(Path.ChangeExtension(program, ".runtimeconfig.json"));
        if (settings.Contains("\"Fernhallow.ForPlayers\": true", StringComparison.Ordinal))
            throw new InvalidOperationException($"{program} was built for players: it runs no scripts, and shows errors in a message box that somebody has to close.");
#pragma warning disable RS0030 // the start of a new process is measured here
        return Process.Start(new ProcessStartInfo("dotnet", [program, .. arguments]) { RedirectStandardError = true })!;
#pragma warning restore RS0030
    }

    private static double? Start(string data)
    {
        // The clock starts before the process does, so the start of the runtime counts too.
        var began = Stopwatch.GetTimestamp();
        using var process = Run("--data", data, "--size", "1280x720", "--run-for", "0.2");
        double? took = null;
        // Reads on after the first frame until the game closes its output, since a full pipe would
        // block the game and it would not exit.
        while (process.StandardError.ReadLine() is { } line)
        {
            if (line.StartsWith("First frame", StringComparison.Ordinal)) took = Stopwatch.GetElapsedTime(began).TotalMilliseconds;
        }
        process.WaitForExit();
        return took;
    }
}
