using System.Diagnostics;
using System.Text.Json;

namespace Fernhallow.Tests;

/// <summary>
/// Runs the complete game in a process of its own. The test sends commands, one a line, and can kill the process at any time.
/// </summary>
internal sealed class GameProcess : IDisposable
{
    internal const string Argument = "--played-device";

    private readonly Process _process;

    /// <param name="at">Initial time of the device's clock.</param>
    /// <param name="folder">The device's folder.</param>
    internal GameProcess(string folder, DateTime at)
    {
        var configuration = new DirectoryInfo(AppContext.BaseDirectory).Parent!.Name;
        var root = new DirectoryInfo(AppContext.BaseDirectory);
        while (!File.Exists(Path.Combine(root.FullName, "Fernhallow.slnx"))) root = root.Parent!;
        var program = Path.Combine(root.FullName, "bench", "bin", configuration, "net10.0", "Fernhallow.Bench.dll");
        var start = new ProcessStartInfo("dotnet", [program, Argument, folder, at.ToString("s")]) { RedirectStandardOutput = true };
        // the temporary files are deleted together with the device's folder
        start.Environment["TMPDIR"] = Directory.CreateDirectory(Path.Combine(folder, "temporary")).FullName;
        _process = ChildProcess.Start(start);
        LastState = Read();
    }

    /// <summary>What the game showed after the last command.</summary>
    internal State LastState { get; private set; }

    public void Dispose()
    {
        _process.Kill();
        _process.WaitForExit();
        _process.Dispose();
    }

    internal State Execute(string command)
    {
        _process.StandardInput.WriteLine(command);
        return LastState = Read();
    }

    /// <summary>
    /// Sends a command and kills the process some milliseconds later: before the command begins, during the command or after it.
    /// </summary>
    internal void KillDuring(string command, int milliseconds)
    {
        _process.StandardInput.WriteLine(command);
        _process.WaitForExit(milliseconds);
        Dispose();
    }

    private State Read() => _process.StandardOutput.ReadLine() is { } line ? JsonSerializer.Deserialize<State>(line)!
        : throw new InvalidOperationException("The game process has ended unexpectedly.");

    /// <param name="Offered">The village in the cloud, while the player is asked which of the two to keep; otherwise null.</param>
    /// <param name="HasWorked">Whether the last command succeeded.</param>
    /// <param name="Error">An error in the log, or null.</param>
    /// <param name="Village">The village on the device.</param>
    /// <param name="User">The account's id; empty when the player isn't signed in.</param>
    internal sealed record State(Village Village, Village? Offered, string User, bool HasWorked, string? Error);

    internal sealed record Village(string Name, string Coins);
}
