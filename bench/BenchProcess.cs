using System.Diagnostics;

namespace Fernhallow.Bench;

/// <summary>Starts this program again as a child process, because each process can hold only one game.</summary>
internal static class BenchProcess
{
    internal static Process Start(params string[] arguments) => Start([], arguments);

    /// <param name="settings">Environment variables of the new process.</param>
    internal static Process Start(IEnumerable<(string Name, string Value)> settings, string[] arguments)
    {
        var program = Environment.ProcessPath!;
        if (Path.GetFileNameWithoutExtension(program) == "dotnet") arguments = [typeof(BenchProcess).Assembly.Location, .. arguments];
        var start = new ProcessStartInfo(program, arguments) { RedirectStandardOutput = true };
        foreach (var (name, value) in settings) start.Environment[name] = value;
        return ChildProcess.Start(start);
    }

    /// <summary>Runs the program to its end, and returns its output.</summary>
    internal static (string[] Lines, bool HasFailed) Run(params string[] arguments) => Run([], arguments);

    internal static (string[] Lines, bool HasFailed) Run(IEnumerable<(string Name, string Value)> settings, params string[] arguments)
    {
        using var process = Start(settings, arguments);
        var lines = process.StandardOutput.ReadToEnd().Split('\n', StringSplitOptions.RemoveEmptyEntries);
        process.WaitForExit();
        return (lines, process.ExitCode != 0);
    }
}
