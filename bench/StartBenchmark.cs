using System.Diagnostics;

namespace Fernhallow.Bench;

/// <summary>How long a player waits for the window. Needs a display, such as that of xvfb-run.</summary>
public sealed class StartBenchmark : IBenchmark
{
    private const int Starts = 9;

    public string Name => "start";
    public string Goal => "from starting the process to the first visible frame of its first scene: under 1 s";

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
        return $"{took[Starts / 2]:0} ms, at most {took[^1]:0} ms of {Starts} starts";
    }

    /// <summary>The real program, whose log can be read.</summary>
    internal static Process Run(params string[] arguments)
    {
        var configuration = new DirectoryInfo(AppContext.BaseDirectory).Parent!.Name;
        var program = Path.GetFullPath(
            Path.Combine(AppContext.BaseDirectory, $"../../../../src/Desktop/bin/{configuration}/net10.0/Fernhallow.dll"));
        var settings = File.ReadAllText(Path.ChangeExtension(program, ".runtimeconfig.json"));
        if (settings.Contains("\"Fernhallow.ForPlayers\": true", StringComparison.Ordinal))
            throw new InvalidOperationException($"{program} is the players' program: it takes no scripts, and waits with a box.");
#pragma warning disable RS0030 // a new process is what is measured
        return Process.Start(new ProcessStartInfo("dotnet", [program, .. arguments]) { RedirectStandardError = true })!;
#pragma warning restore RS0030
    }

    private static double? Start(string data)
    {
        var began = Stopwatch.GetTimestamp();
        using var process = Run("--data", data, "--size", "1280x720", "--run-for", "0.2");
        double? took = null;
        while (process.StandardError.ReadLine() is { } line)
        {
            if (line.StartsWith("First frame", StringComparison.Ordinal)) took = Stopwatch.GetElapsedTime(began).TotalMilliseconds;
        }
        process.WaitForExit();
        return took;
    }
}
