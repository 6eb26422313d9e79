/*
 * Checks the samples that the mixer produces: no clicks, the right sounds audible, and damaged
 * clips kept apart from others. The mixer isn't live, so nothing is mixed until a test asks for
 * it. MixFrames steps the game and then mixes a sixtieth of a second, which keeps both in time,
 * and the tests examine the left channel. Sounds.Device is shared state, so Dispose puts back the
 * silent device before it disposes the mixer.
 */
namespace Fernhallow.Engine.Tests;

public sealed class MixerTests : IDisposable
{
    private const int Rate = Mixer.Rate;

    private readonly HeadlessGame _game = new();
    private readonly Mixer _mixer = new(live: false);

    public MixerTests() => Sounds.Device = _mixer;

    public void Dispose()
    {
        Sounds.Device = Sounds.Silence;
        _mixer.Dispose();
        _game.Dispose();
    }

    /// <summary>Creates a steady tone of 100 Hz.</summary>
    private static SoundClip Tone(float seconds, int rate = Rate) =>
        new("tone", rate, seconds, () =>
            [.. Enumerable.Range(0, (int)(seconds * rate))
                .Select(i => (short)(16384 / Mixer.Gain * Math.Sin(Math.Tau * 100 * i / rate)))]);

    private SoundSource Play(SoundClip clip, bool loop = false, int priority = 128)
    {
        var source = new SoundSource { Clip = clip, Loop = loop, Priority = priority };
        // The source is a component, so it needs an object in the scene to play.
        _game.Spawn(new SceneObject("sound") { Components = { source } });
        source.Play();
        return source;
    }

    /// <summary>Runs some frames of the game and returns the mixed samples of the left channel.</summary>
    private float[] MixFrames(int frames, Action<int>? beforeFrame = null)
    {
        var samples = new List<float>();
        // One frame of stereo sound, with left and right samples alternating; the left ones have
        // even indices.
        var pairs = new float[Rate / 60 * 2];
        for (var i = 0; i < frames; i++)
        {
            // Called before the step, so that a change to a source already affects the samples of
            // the same frame.
            beforeFrame?.Invoke(i);
            _game.Step();
            _mixer.Mix(pairs);
            samples.AddRange(pairs.Where(static (_, at) => at % 2 == 0));
        }
        return [.. samples];
    }

    /// <summary>
    /// A click is a sudden jump between neighbouring samples, so the largest difference reveals it.
    /// </summary>
    private static float LargestStep(float[] samples) => samples.Zip(samples.Skip(1), static (a, b) => Math.Abs(a - b)).Max();

    [Theory]
    [InlineData(Rate)]
    [InlineData(22050)]
    [InlineData(32000)]
    public void A_loop_has_no_click_at_any_sample_rate(int rate)
    {
        // Half a second holds 50 whole waves of 100 Hz, so the clip itself joins smoothly. The 180
        // frames are three seconds and pass the seam several times.
        Play(Tone(0.5f, rate), loop: true);
        var samples = MixFrames(180);
        // The tone has an amplitude of 16384 / Mixer.Gain, which gives a peak of 16384 / 32768 =
        // 0.5.
        Assert.InRange(samples.Max(), 0.495f, 0.505f);
        Assert.InRange(LargestStep(samples), 0, 0.0085f); // neighbouring samples of a 100 Hz tone already differ by almost as much
    }

    [Fact]
    public void A_sound_does_not_click_when_it_fades_or_pauses_or_jumps_or_stops()
    {
        var source = Play(Tone(0.5f), loop: true);
        var samples = MixFrames(120, i =>
        {
            if (i < 20) source.Volume = 1 - i / 20f;
            if (i == 25) source.Volume = 1;
            if (i == 40) source.Pause();
            if (i == 50) source.Play();
            // 0.1033 seconds are 10.33 waves, so the jump lands in the middle of a wave, where a
            // hard cut would be heard.
            if (i == 60) source.PlaybackTime = 0.1033f;
            if (i == 80) source.Stop();
        });
        Assert.InRange(LargestStep(samples), 0, 0.02f);
        // Only the last half second is examined, from frame 90 on, which leaves ten frames after
        // Stop for fading out.
        Assert.Equal(0, samples[^Rate..].Skip(Rate / 2).Max());
        // At 44,100 samples per second a frame has 735, so this starts at frame 52 and ends before
        // the jump at frame 60. It proves that the sound is back after the pause.
        Assert.True(samples.AsSpan(52 * 735, 5000).ToArray().Max() > 0.45f);
        Assert.Equal(0, _mixer.Count);
    }

    [Fact]
    public void A_looping_sound_stops_at_its_end_after_Loop_was_set_to_false()
    {
        var source = Play(Tone(1), loop: true);
        MixFrames(80);
        source.Loop = false;
        // 110 frames are 1.83 seconds, still within the second pass of the clip. The next 15 make
        // 2.08 seconds, just past its end.
        MixFrames(30);
        Assert.Equal((true, 1), (source.IsPlaying, _mixer.Count));
        MixFrames(15);
        Assert.Equal((false, 0), (source.IsPlaying, _mixer.Count));
    }

    [Fact]
    public void Only_the_most_important_sounds_are_heard_but_the_others_continue()
    {
        var clip = Tone(30);
        var minor = Play(clip);
        _game.Run(1);
        // A lower number means more important: these sounds displace the first one although they
        // are much quieter.
        for (var i = 0; i < Sounds.MaxAudible; i++) Play(clip, priority: 10).Volume = 0.01f;
        MixFrames(10);
        Assert.Equal(Sounds.MaxAudible, _mixer.Count);
        Assert.True(minor.IsPlaying);

        foreach (var other in Sounds.Playing.Where(s => s != minor).ToArray()) other.Stop();
        Assert.InRange(MixFrames(30).Max(), 0.49f, 0.51f);
        // One second without mixing, then 10 + 30 mixed frames: the time went on while the sound
        // was inaudible.
        Assert.Equal(1 + 40 / 60f, minor.PlaybackTime, 0.03f);
    }

    [Fact]
    public void A_damaged_sound_does_not_affect_other_sounds()
    {
        _game.Expect("can't be played");
        var broken = Play(new SoundClip("broken", Rate, 1, static () => throw new InvalidDataException("half a file")));
        Play(Tone(1));
        Assert.InRange(MixFrames(30).Max(), 0.49f, 0.51f);
        Assert.True(broken.IsPlaying); // a damaged sound also lasts to its end, because other code may wait for that
        // Together with the 30 frames above this is 1.17 seconds, longer than the clip of one
        // second.
        MixFrames(40);
        Assert.False(broken.IsPlaying);
    }

    [Fact]
    public void A_sound_whose_file_was_locked_is_heard_when_it_is_played_again()
    {
        var isLocked = true;
        var bell = new SoundClip(
            "bell", Rate, 1, () => isLocked ? throw new IOException("in use", 11) : [.. Enumerable.Repeat((short)9000, Rate)]);
        Play(bell);
        Assert.Equal(0, MixFrames(10).Max());
        isLocked = false;
        // A second source uses the same clip, so the clip must not remain silent after the failed
        // first attempt.
        Play(bell);
        Assert.NotEqual(0, MixFrames(10).Max());
    }
}
