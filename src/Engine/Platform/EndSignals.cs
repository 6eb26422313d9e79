using System.Diagnostics;
using System.Runtime.InteropServices;

namespace Fernhallow.Engine;

/// <summary>
/// Logging out and Ctrl+C end the game as closing its window does: with its last hooks, and saved. One whose thread is stuck, in a window
/// system that is gone or a driver that hangs, is saved and ended from here.
/// </summary>
internal sealed class EndSignals : IDisposable
{
    /// <summary>For the game to end by itself, and then for another thread to save it.</summary>
    private static readonly TimeSpan _patience = TimeSpan.FromSeconds(4);

    private static EndSignals? _current;

    private readonly ManualResetEventSlim _isOver = new();
    private readonly PosixSignalRegistration[] _signals;
    private int _isHeard;

    internal EndSignals()
    {
        _signals = [.. new[] { PosixSignal.SIGTERM, PosixSignal.SIGINT, PosixSignal.SIGHUP }.Select(static s =>
            PosixSignalRegistration.Create(s, static signal =>
            {
                signal.Cancel = true;
                Ask();
            }))];
        _current = this;
    }

    /// <summary>From any thread.</summary>
    internal static void Ask()
    {
        Loop.RequestQuit();
        if (_current is { } now && Interlocked.Exchange(ref now._isHeard, 1) == 0)
            new Thread(now.Insist) { IsBackground = true, Name = "End" }.Start();
    }

    public void Dispose()
    {
        _current = null;
        _isOver.Set();
        foreach (var signal in _signals) signal.Dispose();
    }

    private static void Save()
    {
        lock (Loop.Turn) // whoever is stuck in the midst of a frame keeps it: what was whole before that is on the disk already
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

    private void Insist()
    {
        if (_isOver.Wait(_patience)) return;
        var saving = new Thread(Save) { IsBackground = true, Name = "Last save" };
        saving.Start();
        saving.Join(_patience);
        End();
    }
}
