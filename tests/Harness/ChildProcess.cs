using System.Collections.Concurrent;
using System.Diagnostics;

namespace Fernhallow.Engine;

/// <summary>What a test or bench starts ends with it, however that ends: then its input closes.</summary>
internal static class ChildProcess
{
    private const string MarkerVariable = "FERNHALLOW_STARTED";

    /// <summary>The lines that the started program gets.</summary>
    internal static BlockingCollection<string> InputLines { get; } = [];

    internal static Process Start(ProcessStartInfo start)
    {
        start.RedirectStandardInput = true;
        start.Environment[MarkerVariable] = "yes";
        start.Environment["DOTNET_EnableDiagnostics"] = "0"; // whoever is killed would leave its pipes among the temporary files
#pragma warning disable RS0030 // the game is one for each process
        return Process.Start(start)!;
#pragma warning restore RS0030
    }

    /// <summary>The first thing that the started program does. Where a developer has started it, nothing happens.</summary>
    internal static void ExitWithParent()
    {
        if (Environment.GetEnvironmentVariable(MarkerVariable) == null) return;
        new Thread(static () =>
        {
            while (Console.In.ReadLine() is { } order) InputLines.Add(order);
            Process.GetCurrentProcess().Kill(); // whatever it waits for
        })
        { IsBackground = true }.Start();
    }
}
