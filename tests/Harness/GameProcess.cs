using System.Diagnostics;
using System.Text.Json;

namespace Fernhallow.Tests;

/// <summary>The whole game in a process of its own. It does what it is told, a line each, and can be killed at any moment.</summary>
internal sealed class GameProcess : IDisposable
{
    internal const string Argument = "--played-device";

    private readonly Process _process;

    /// <param name="at">What the device's clock says.</param>
    internal GameProcess(string folder, DateTime at)
    {
        var configuration = new DirectoryInfo(AppContext.BaseDirectory).Parent!.Name;
        var root = new DirectoryInfo(AppContext.BaseDirectory);
        while (!File.Exists(Path.Combine(root.FullName, "Fernhallow.slnx"))) root = root.Parent!;
        var program = Path.Combine(root.FullName, "bench", "bin", configuration, "net10.0", "Fernhallow.Bench.dll");
        var start = new ProcessStartInfo("dotnet", [program, Argument, folder, at.ToString("s")]) { RedirectStandardOutput = true };
        start.Environment["TMPDIR"] = Directory.CreateDirectory(Path.Combine(folder, "temporary")).FullName; // goes with the device
        _process = ChildProcess.Start(start);
        LastState = Read();
    }

    /// <summary>As the player saw it last.</summary>
    internal State LastState { get; private set; }

    public void Dispose()
    {
        _process.Kill();
        _process.WaitForExit();
        _process.Dispose();
    }

    internal State Execute(string order)
    {
        _process.StandardInput.WriteLine(order);
        return LastState = Read();
    }

    /// <summary>Ends it while it does what it was told, or before, or just after.</summary>
    internal void KillDuring(string order, int milliseconds)
    {
        _process.StandardInput.WriteLine(order);
        _process.WaitForExit(milliseconds);
        Dispose();
    }

    private State Read() => _process.StandardOutput.ReadLine() is { } line ? JsonSerializer.Deserialize<State>(line)!
        : throw new InvalidOperationException("The game has ended by itself.");

    /// <param name="Offered">The village of the cloud, when the player is asked which one stays.</param>
    /// <param name="HasWorked">What it was told last.</param>
    /// <param name="Error">What the log complains about.</param>
    internal sealed record State(Village Village, Village? Offered, string User, bool HasWorked, string? Error);

    internal sealed record Village(string Name, string Coins);
}
