/*
 * Checks what a sound source tells its device and how it works out time and loudness, without
 * mixing any samples. A fake device replaces the shared Sounds.Device; it notes the calls in order
 * and keeps the latest gain. The tests change the source, let game time pass and compare the
 * notes. Dispose puts back the silent device.
 */
namespace Fernhallow.Engine.Tests;

public sealed class SoundSourceTests : IDisposable
{
    /// <summary>Records the calls that a sound device gets.</summary>
    private sealed class FakeSoundDevice : ISoundDevice, ISoundVoice
    {
        internal List<string> Calls { get; } = [];
        internal float Gain { get; private set; }

        /// <summary>
        /// The device is also its only voice, so the calls for all sounds end up in one list.
        /// </summary>
        public ISoundVoice Open() => this;
        /// <summary>
        /// Without a time from the device, the source has to derive its position from the game
        /// clock.
        /// </summary>
        public double? Time => null;
        public void Restart(SoundClip clip, double from, bool loop) => Calls.Add($"{clip.Name} from {from:0.0}");
        /// <summary>
        /// Not recorded, so changes of the loop are absent from the expected calls.
        /// </summary>
        public void SetLoop(bool loop) { }
        public void PlayToEnd() => Calls.Add("ran out");
        public void Pause(bool paused) => Calls.Add(paused ? "paused" : "goes on");
        public void Tune(float gain, float side, float pitch) => Gain = gain;
        public void Dispose() => Calls.Add("cut off");
    }

    private readonly HeadlessGame _game = new();
    private readonly FakeSoundDevice _device = new();
    private readonly SoundSource _source = new() { Clip = new SoundClip("bell", 1000, 2, static () => new short[2000]) };

    public SoundSourceTests()
    {
        Sounds.Device = _device;
        _game.Spawn(new SceneObject("bell") { Components = { _source } });
    }

    public void Dispose()
    {
        Sounds.Device = Sounds.Silence;
        _game.Dispose();
    }

    [Fact]
    public void The_playback_time_depends_on_the_pitch_and_the_loop_and_the_clock_of_the_game()
    {
        _source.PlaybackTime = 0.5f;
        _source.Play();
        _game.Run(0.5f);
        Assert.Equal(1, _source.PlaybackTime, 0.01f);

        _source.Pause();
        _game.Run(5);
        Assert.Equal(1, _source.PlaybackTime, 0.01f);
        _source.Play();
        _source.Pitch = 2;
        // At double pitch a quarter of a second moves the position by 0.5, from 1 to 1.5.
        _game.Run(0.25f);
        Assert.Equal(1.5f, _source.PlaybackTime, 0.01f);

        _source.Loop = true;
        // The position moves by 0.5 * 2 = 1 to 2.5 and wraps at the clip length of 2 seconds to
        // 0.5.
        _game.Run(0.5f);
        Assert.Equal(0.5f, _source.PlaybackTime, 0.02f);
        Assert.True(_source.IsPlaying);
        // Neither the pitch nor the wrap restarts the voice: there is only one "from" entry.
        Assert.Equal(["bell from 0.5", "paused", "goes on"], _device.Calls);
    }

    [Fact]
    public void A_sound_plays_to_its_end_unless_it_is_stopped()
    {
        _source.Play();
        // Slightly longer than the clip of 2 seconds, so the sound ends by itself and its position
        // returns to 0.
        _game.Run(2.1f);
        Assert.Equal((false, 0), (_source.IsPlaying, _source.PlaybackTime));
        Assert.Empty(Sounds.Playing);

        _source.Play();
        _game.Run(1);
        // Playing a sound that is already playing starts it again from 0, without a "cut off" in
        // between.
        _source.Play();
        // Deactivating the owner cuts the sound off at once, unlike a natural end, which is
        // reported as "ran out".
        _source.Owner.Active = false;
        Assert.False(_source.IsPlaying);
        _source.Play();
        Assert.False(_source.IsPlaying); // an inactive object plays no sounds
        Assert.Equal(["bell from 0.0", "ran out", "bell from 0.0", "bell from 0.0", "cut off"], _device.Calls);
    }

    [Fact]
    public void The_loudness_depends_on_the_distance_and_on_the_volumes_of_source_and_group()
    {
        _game.Spawn(new SceneObject("ears") { Position = new Vector2(6, 0), Components = { new SoundListener() } });
        (_source.Volume, _source.MinDistance, _source.MaxDistance) = (0.5f, 2, 10);
        _source.Play();
        Assert.Equal(0.5f, _device.Gain, 0.001f);

        _source.SpatialBlend = 1; // the listener is halfway between the minimum and the maximum distance
        // At distance 6 the factor is (10 - 6) / (10 - 2) = 0.5, times the volume of 0.5.
        Assert.Equal(0.25f, GainAfterAFrame(), 0.001f);
        SoundGroup.Sfx.Decibels = -20;
        // -20 decibels are a factor of 10^(-20 / 20) = 0.1.
        Assert.Equal(0.025f, GainAfterAFrame(), 0.001f);
        SoundGroup.Music.Decibels = -80;
        _source.Group = SoundGroup.Music;
        // Exactly 0 is expected: -80 decibels count as silence, not as a factor of 0.0001.
        Assert.Equal(0, GainAfterAFrame());
        // Back to full volume, so that only Muted can explain the next silence.
        SoundGroup.Music.Decibels = 0;
        Sounds.Muted = true;
        Assert.Equal(0, GainAfterAFrame());
        Sounds.Muted = false;
        // The distance is now 11, beyond the maximum of 10.
        _source.Owner.Position = new Vector2(-5, 0);
        Assert.Equal(0, GainAfterAFrame());

        float GainAfterAFrame()
        {
            // The changed settings reach the device with the next frame.
            _game.Step();
            return _device.Gain;
        }
    }
}
