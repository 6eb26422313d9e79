namespace Fernhallow.Engine;

/// <summary>All sound sources that are playing now.</summary>
public static class Sounds
{
    /// <summary>Number of sounds that can be heard at once. Further sounds would make no audible difference.</summary>
    public const int MaxAudible = 32;

    internal static readonly ISoundDevice Silence = new SilentDevice();

    private static readonly List<SoundSource> _playing = [];

    private static readonly ResetAtRestart _reset = new(() =>
    {
        _playing.Clear();
        Muted = false;
    });

    public static bool Muted { get; set; }

    /// <summary>Device that plays all sounds. Silent, unless a host has opened a real one.</summary>
    internal static ISoundDevice Device { get; set; } = Silence;

    /// <summary>Sources that are playing now. For tests and developers.</summary>
    public static IReadOnlyList<SoundSource> Playing
    {
        get
        {
            _playing.RemoveAll(static s => !s.IsPlaying);
            return _playing;
        }
    }

    internal static void Add(SoundSource source)
    {
        if (!_playing.Contains(source)) _playing.Add(source);
    }

    internal static void Step()
    {
        for (var i = _playing.Count - 1; i >= 0; i--)
        {
            var source = _playing[i];
            source.Step(Time.UnscaledDelta);
            if (!source.IsPlaying) _playing.RemoveAt(i);
        }
        if (_playing.Count > MaxAudible)
            _playing.Sort(static (a, b) => a.Priority != b.Priority ? a.Priority.CompareTo(b.Priority) : b.Loudness.CompareTo(a.Loudness));
        // The loop runs backwards, so that voices are released before other sources need them.
        for (var i = _playing.Count - 1; i >= 0; i--) _playing[i].SetAudible(i < MaxAudible);
    }

    private sealed class SilentDevice : ISoundDevice
    {
        public ISoundVoice? Open() => null;
    }
}
