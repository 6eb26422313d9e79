using System.Diagnostics;
using System.Runtime.InteropServices;

namespace Fernhallow.Engine;

/// <summary>
/// Ends the game when the player logs out or presses Ctrl+C, in the same way as when the window is closed: the last hooks run, and the game
/// is saved. If the game's thread is stuck in the window system or in a driver, another thread saves the game and ends the process.
/// </summary>
internal sealed class TerminationSignals : IDisposable
{
    /// <summary>Time that the game gets to end by itself. After that, another thread gets the same time to save the game.</summary>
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

    /// <summary>Requests the end of the game. Can be called on any thread.</summary>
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
        // A thread that is stuck in the middle of a frame never releases this lock, but the state before this frame is already saved.
        lock (Loop.FrameLock)
        {
            if (!Loop.QuitRequested || Scenes.Active == null) return; // the game was saved already, or there is nothing to save yet
            App.Services = new DesktopServices(); // the services of the window may be stuck, too
            Loop.Quit();
            End(); // ends the process, because the game's thread must not continue without a scene
        }
    }

    /// <summary>Kills the process. Any other way would wait for the thread that is stuck.</summary>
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
