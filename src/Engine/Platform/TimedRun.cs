using System.Diagnostics;

namespace Fernhallow.Engine;

/// <summary>Run of the game that a time limit or a script may end. Takes the screenshots that were requested.</summary>
internal sealed class TimedRun
{
    private readonly HostOptions _options;
    private readonly float? _frame;
    private readonly InputScript? _script;
    private long _began;
    private string? _shot;
    private double _counted;

    /// <param name="frame">Length of a frame in seconds if the run doesn't follow real time, otherwise null.</param>
    /// <exception cref="StartupException">The script can't be read.</exception>
    internal TimedRun(HostOptions options, float? frame = null)
    {
        (_options, _frame) = (options, frame);
        if (options.Script == null) return;
        try
        {
            _script = new InputScript(options.Script, file => _shot = file);
        }
        catch (Exception exception) when (exception is FormatException or IOException or UnauthorizedAccessException)
        {
            throw new StartupException(exception.Message);
        }
    }

    internal bool IsOver => _options.RunFor is { } limit
        && Seconds >= limit || _script is { IsDone: true } && _options.RunFor == null && _shot == null;

    private double Seconds => _frame != null ? _counted : _began == 0 ? 0 : Stopwatch.GetElapsedTime(_began).TotalSeconds;

    internal void Step()
    {
        if (_began == 0) _began = Stopwatch.GetTimestamp();
        // A restart of the game removes the console, so it is added again.
        if (_options.Console && Scenes.Active != null && Scenes.The<DevConsole>() == null)
            Scenes.Add(DevConsole.Compose()).KeepAcrossScenes();
        _script?.Step(Seconds);
        _counted += _frame ?? 0;
    }

    internal string? TakeShot()
    {
        var shot = _shot;
        _shot = null;
        return shot;
    }

    internal void End(Action<string> draw)
    {
        if (_options.Shot != null) draw(_options.Shot);
    }

    internal void OnFirstFrameShown()
    {
        using var process = Process.GetCurrentProcess();
        Log.Info($"First frame after {(Time.Device.GetLocalNow() - process.StartTime).TotalMilliseconds:0} ms");
    }
}
