namespace Fernhallow.Engine;

/// <summary>Everything that plays now.</summary>
public static class Sounds
{
    /// <summary>More than this at once nobody can tell apart.</summary>
    public const int MaxAudible = 32;

    internal static readonly ISoundDevice Silence = new SilentDevice();

    private static readonly List<SoundSource> _playing = [];

    private static readonly ResetAtRestart _reset = new(() =>
    {
        _playing.Clear();
        Muted = false;
    });

    public static bool Muted { get; set; }

    /// <summary>Where sounds go: nowhere, unless a host opened the machine's device.</summary>
    internal static ISoundDevice Device { get; set; } = Silence;

    /// <summary>What is to be heard, for tests and developers.</summary>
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
        for (var i = _playing.Count - 1; i >= 0; i--) _playing[i].SetAudible(i < MaxAudible); // first those that give their voice away
    }

    private sealed class SilentDevice : ISoundDevice
    {
        public ISoundVoice? Open() => null;
    }
}
