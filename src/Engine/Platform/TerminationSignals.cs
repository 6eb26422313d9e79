using System.Diagnostics;
using System.Runtime.InteropServices;

namespace Fernhallow.Engine;

/// <summary>
/// Logging out and Ctrl+C end the game as closing its window does: with its last hooks, and saved. One whose thread is stuck, in a window
/// system that is gone or a driver that hangs, is saved and ended from here.
/// </summary>
internal sealed class TerminationSignals : IDisposable
{
    /// <summary>For the game to end by itself, and then for another thread to save it.</summary>
    private static readonly TimeSpan _timeout = TimeSpan.FromSeconds(4);

    private static TerminationSignals? _current;

    private readonly ManualResetEventSlim _isOver = new();
    private readonly PosixSignalRegistration[] _signals;
    private int _isHandled;

    internal TerminationSignals()
    {
        _signals = [.. new[] { PosixSignal.SIGTERM, PosixSignal.SIGINT, PosixSignal.SIGHUP }.Select(static s =>
            PosixSignalRegistration.Create(s, static signal =>
            {
                signal.Cancel = true;
                RequestQuit();
            }))];
        _current = this;
    }

    /// <summary>From any thread.</summary>
    internal static void RequestQuit()
    {
        Loop.RequestQuit();
        if (_current is { } now && Interlocked.Exchange(ref now._isHandled, 1) == 0)
            new Thread(now.ForceQuit) { IsBackground = true, Name = "End" }.Start();
    }

    public void Dispose()
    {
        _current = null;
        _isOver.Set();
        foreach (var signal in _signals) signal.Dispose();
    }

    private static void Save()
    {
        lock (Loop.FrameLock) // whoever is stuck in the midst of a frame keeps it: what was whole before that is on the disk already
        {
            if (!Loop.QuitRequested || Scenes.Active == null) return; // it has saved, or had nothing yet
            App.Services = new DesktopServices(); // those of the window may be stuck, too
            Loop.Quit();
            End(); // before the other thread wakes up in a game without a scene
        }
    }

    /// <summary>Any other end would wait for the thread that is stuck.</summary>
    private static void End()
    {
        using var process = Process.GetCurrentProcess();
        process.Kill();
    }

    private void ForceQuit()
    {
        if (_isOver.Wait(_timeout)) return;
        var saving = new Thread(Save) { IsBackground = true, Name = "Last save" };
        saving.Start();
        saving.Join(_timeout);
        End();
    }
}
