namespace Fernhallow.Bench;

/// <summary>Where a sound comes from.</summary>
internal enum SoundOrigin
{
    /// <summary>The village's music.</summary>
    Music,

    /// <summary>The village and the forest, without an action of the player.</summary>
    Village,

    /// <summary>An action of the player.</summary>
    Player,

    /// <summary>A sale by the player, the most frequent action.</summary>
    Sale,

    /// <summary>A voice in a dialogue.</summary>
    Speaker,
}

/// <summary>Sound device that records what the player hears, and each <see cref="SoundOrigin"/> alone.</summary>
internal sealed class AudioCapture(Func<SoundClip, SoundOrigin> makerOf) : ISoundDevice, IDisposable
{
    private readonly Mixer _all = new(live: false);
    private readonly Mixer[] _each = [.. Enum.GetValues<SoundOrigin>().Select(static _ => new Mixer(live: false))];

    /// <summary>Raised when a sound plays from its beginning.</summary>
    internal event Action<SoundClip, SoundOrigin>? SoundStarted;

    /// <summary>Processor time for mixing what the player hears.</summary>
    internal TimeSpan MixingTime { get; private set; }

    public ISoundVoice Open() => new Voice(this);

    /// <param name="all">Gets the samples of all sounds together.</param>
    /// <param name="each">Gets the samples of each <see cref="SoundOrigin"/> alone.</param>
    internal void Mix(Span<float> all, float[][] each)
    {
        var before = Environment.CpuUsage.TotalTime;
        _all.Mix(all);
        MixingTime += Environment.CpuUsage.TotalTime - before;
        foreach (var (mixer, pairs) in _each.Zip(each)) mixer.Mix(pairs);
    }

    public void Dispose()
    {
        _all.Dispose();
        foreach (var mixer in _each) mixer.Dispose();
    }

    private void Begin(SoundClip clip) => SoundStarted?.Invoke(clip, makerOf(clip));

    private ISoundVoice OpenSeparateVoice(SoundClip clip) => _each[(int)makerOf(clip)].Open();

    private sealed class Voice(AudioCapture capture) : ISoundVoice
    {
        private readonly ISoundVoice _mixedVoice = capture._all.Open();
        private ISoundVoice? _separateVoice;

        public double? Time => _mixedVoice.Time;

        public void Restart(SoundClip clip, double from, bool loop)
        {
            _separateVoice?.Dispose();
            _separateVoice = capture.OpenSeparateVoice(clip);
            _separateVoice.Restart(clip, from, loop);
            _mixedVoice.Restart(clip, from, loop);
            if (from < 0.001) capture.Begin(clip);
        }

        public void SetLoop(bool loop)
        {
            _mixedVoice.SetLoop(loop);
            _separateVoice?.SetLoop(loop);
        }

        public void PlayToEnd()
        {
            _mixedVoice.PlayToEnd();
            _separateVoice?.PlayToEnd();
        }

        public void Pause(bool paused)
        {
            _mixedVoice.Pause(paused);
            _separateVoice?.Pause(paused);
        }

        public void Tune(float gain, float side, float pitch)
        {
            _mixedVoice.Tune(gain, side, pitch);
            _separateVoice?.Tune(gain, side, pitch);
        }

        public void Dispose()
        {
            _mixedVoice.Dispose();
            _separateVoice?.Dispose();
        }
    }
}
