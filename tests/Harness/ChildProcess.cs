using System.Collections.Concurrent;
using System.Diagnostics;

namespace Fernhallow.Engine;

/// <summary>
/// Starts processes for tests and benches. A child process ends together with its parent, even when the parent is killed: its standard
/// input closes then.
/// </summary>
internal static class ChildProcess
{
    private const string MarkerVariable = "FERNHALLOW_STARTED";

    /// <summary>Lines that the parent has written to this process's standard input.</summary>
    internal static BlockingCollection<string> InputLines { get; } = [];

    internal static Process Start(ProcessStartInfo start)
    {
        start.RedirectStandardInput = true;
        start.Environment[MarkerVariable] = "yes";
        // a killed process would leave the runtime's diagnostic pipes in the temporary folder
        start.Environment["DOTNET_EnableDiagnostics"] = "0";
#pragma warning disable RS0030 // the analyser forbids Process.Start in the game itself
        return Process.Start(start)!;
#pragma warning restore RS0030
    }

    /// <summary>
    /// Ends this process when its parent ends. The child process calls this method first; it does nothing when a developer has started the
    /// program.
    /// </summary>
    internal static void ExitWithParent()
    {
        if (Environment.GetEnvironmentVariable(MarkerVariable) == null) return;
        new Thread(static () =>
        {
            while (Console.In.ReadLine() is { } order) InputLines.Add(order);
            Process.GetCurrentProcess().Kill(); // Kill also ends a process that is waiting for something
        })
        { IsBackground = true }.Start();
    }
}
