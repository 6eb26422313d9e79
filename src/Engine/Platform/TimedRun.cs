using System.Diagnostics;

namespace Fernhallow.Engine;

/// <summary>A run that ends by itself: after a time, or with its script. Takes the pictures that were asked for.</summary>
/// <param name="frame">Length of a frame when there is no real time to go by.</param>
internal sealed class TimedRun(HostOptions options, float? frame = null)
{
    private readonly long _began = Stopwatch.GetTimestamp();
    private InputScript? _script;
    private string? _shot;
    private double _counted;

    internal bool IsOver => options.RunFor is { } limit && Seconds >= limit || _script is { IsDone: true } && options.RunFor == null && _shot == null;

    private double Seconds => frame != null ? _counted : Stopwatch.GetElapsedTime(_began).TotalSeconds;

    internal void Step()
    {
        if (options.Script != null) _script ??= new InputScript(options.Script, file => _shot = file);
        _script?.Step(Seconds);
        _counted += frame ?? 0;
    }

    internal string? TakeShot()
    {
        var shot = _shot;
        _shot = null;
        return shot;
    }

    internal void End(Action<string> draw)
    {
        if (options.Shot != null) draw(options.Shot);
    }

    internal void FirstFrameShown()
    {
        using var process = Process.GetCurrentProcess();
        Log.Info($"First frame after {(Time.Device.GetLocalNow() - process.StartTime).TotalMilliseconds:0} ms");
    }
}
