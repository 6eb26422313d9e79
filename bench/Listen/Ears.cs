namespace Fernhallow.Bench;

/// <summary>Who made a sound.</summary>
internal enum Maker
{
    /// <summary>Whoever plays the music.</summary>
    Music,

    /// <summary>The village and the forest, without anybody's hand.</summary>
    Village,

    /// <summary>The player.</summary>
    Hand,

    /// <summary>Whoever speaks.</summary>
    Speaker,
}

/// <summary>Hears the game as it is mixed, and beside it each maker alone.</summary>
internal sealed class Ears(Func<SoundClip, Maker> makerOf) : ISoundDevice, IDisposable
{
    private readonly Mixer _all = new(live: false);
    private readonly Mixer[] _each = [.. Enum.GetValues<Maker>().Select(static _ => new Mixer(live: false))];

    /// <summary>A sound is heard from its beginning.</summary>
    internal event Action<SoundClip, Maker>? Began;

    /// <summary>What mixing for the player has cost the processor, whatever else it had to do.</summary>
    internal TimeSpan Spent { get; private set; }

    public ISoundVoice Open() => new Voice(this);

    /// <param name="all">What the player hears.</param>
    /// <param name="each">By <see cref="Maker"/>.</param>
    internal void Mix(Span<float> all, float[][] each)
    {
        var before = Environment.CpuUsage.TotalTime;
        _all.Mix(all);
        Spent += Environment.CpuUsage.TotalTime - before;
        foreach (var (mixer, pairs) in _each.Zip(each)) mixer.Mix(pairs);
    }

    public void Dispose()
    {
        _all.Dispose();
        foreach (var mixer in _each) mixer.Dispose();
    }

    private void Begin(SoundClip clip) => Began?.Invoke(clip, makerOf(clip));

    private ISoundVoice OpenAlone(SoundClip clip) => _each[(int)makerOf(clip)].Open();

    private sealed class Voice(Ears ears) : ISoundVoice
    {
        private readonly ISoundVoice _heard = ears._all.Open();
        private ISoundVoice? _alone;

        public double? Time => _heard.Time;

        public void Restart(SoundClip clip, double from, bool loop)
        {
            _alone?.Dispose();
            _alone = ears.OpenAlone(clip);
            _alone.Restart(clip, from, loop);
            _heard.Restart(clip, from, loop);
            if (from < 0.001) ears.Begin(clip);
        }

        public void Repeat(bool loop)
        {
            _heard.Repeat(loop);
            _alone?.Repeat(loop);
        }

        public void RunOut()
        {
            _heard.RunOut();
            _alone?.RunOut();
        }

        public void Pause(bool paused)
        {
            _heard.Pause(paused);
            _alone?.Pause(paused);
        }

        public void Tune(float gain, float side, float pitch)
        {
            _heard.Tune(gain, side, pitch);
            _alone?.Tune(gain, side, pitch);
        }

        public void Dispose()
        {
            _heard.Dispose();
            _alone?.Dispose();
        }
    }
}
