using System.Globalization;

namespace Fernhallow;

/// <summary>
/// Chooses how a waiting neighbour passes the time: it looks around, yawns, stretches or dances. Two neighbours don't do the same at the
/// same time. The pastimes are parts of the clip <see cref="FigureClips.Idle"/>, which calls "NextPastime" with the times of their starts.
/// </summary>
internal sealed class Pastimes : Component
{
    /// <summary>Distance from the start of a pastime, in seconds. At the start itself, the clip would call "NextPastime" again.</summary>
    private const float AfterCall = 0.01f;

    /// <summary>Length of the longest pastime in the clip, in seconds. After it, the neighbour stands calmly until the next one.</summary>
    private const float LongestPastime = 5.5f;

    private static readonly List<Pastimes> _all = [];
    private static readonly ResetAtRestart _reset = new(_all.Clear);

    private int _current = -1;
    private double _endsAt;

    private Figure Figure => field ??= Require<Figure>();

    protected override void OnStarted() => Figure.On("NextPastime", times => Begin(times.Split(' ')));

    protected override void OnEnabled() => _all.Add(this);

    protected override void OnDisabled()
    {
        _all.Remove(this);
        _current = -1;
    }

    private void Begin(string[] times)
    {
        var next = (_current + 1) % times.Length;
        for (var tries = 1; tries < times.Length && IsTaken(next); tries++) next = (next + 1) % times.Length;
        (_current, _endsAt) = (next, Time.Seconds + LongestPastime / Figure.Pace);
        Figure.ContinueAt(float.Parse(times[next], CultureInfo.InvariantCulture) + AfterCall);
    }

    private bool IsTaken(int pastime) => _all.Exists(other =>
        other != this && other._current == pastime && Time.Seconds < other._endsAt && other.Figure.Clip == FigureClips.Idle);
}
