namespace Fernhallow.Engine;

/// <summary>Plays a clip at the position of its object. The clip stops when the object becomes inactive.</summary>
public sealed class SoundSource : Component
{
    private const float TailSeconds = 0.1f;
    private const float AudibleThreshold = 0.0005f;

    private ISoundDevice? _device;
    private ISoundVoice? _voice;
    private double _time;
    private float _pan;

    public SoundClip? Clip { get; set; }

    /// <summary>Whether this source is heard even if <see cref="Sounds.Muted"/> is set.</summary>
    public bool IgnoresMute { get; set; }

    /// <summary>Volume from 0 to 1.</summary>
    public float Volume { get; set; } = 1;

    /// <summary>Speed of the clip. 2 is twice as fast, and an octave higher.</summary>
    public float Pitch { get; set; } = 1;

    public bool Loop
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            _voice?.SetLoop(value);
        }
    }

    /// <summary>
    /// Rank of the source if too many sources are playing at once. Sources with lower numbers are heard, and the others continue silently.
    /// </summary>
    public int Priority { get; set; } = 128;

    /// <summary>Influence of the distance to the listener on the volume, from 0 for none to 1.</summary>
    public float SpatialBlend { get; set; }

    /// <summary>Distance up to which the sound has its full volume.</summary>
    public float MinDistance { get; set; } = 1;

    /// <summary>Distance from which the sound is silent.</summary>
    public float MaxDistance { get; set; } = 500;

    public SoundGroup? Group { get; set; } = SoundGroup.Sfx;

    public bool IsPlaying { get; private set; }

    public bool IsPaused { get; private set; }

    /// <summary>Volume that the listener hears, from 0 to 1.</summary>
    public float Loudness { get; private set; }

    /// <summary>Position in the clip, in seconds. Setting it moves there, or sets where <see cref="Play"/> begins.</summary>
    public float PlaybackTime
    {
        get => (float)(IsPlaying ? _voice?.Time ?? _time : _time);
        set
        {
            _time = Math.Clamp(value, 0, Clip?.Seconds ?? 0);
            if (IsPlaying && Clip != null) _voice?.Restart(Clip, _time, Loop);
        }
    }

    /// <summary>Starts the clip. If it is already playing, starts it again. If it is paused, continues.</summary>
    public void Play()
    {
        if (Clip == null || !Running) return;
        if (IsPaused)
        {
            IsPaused = false;
            _voice?.Pause(false);
            return;
        }
        if (IsPlaying) _time = 0;
        IsPlaying = true;
        Measure();
        if (_voice != null) _voice.Restart(Clip, _time, Loop);
        SetAudible(true);
        Sounds.Add(this);
    }

    public void Pause()
    {
        if (!IsPlaying || IsPaused) return;
        IsPaused = true;
        _voice?.Pause(true);
    }

    public void Stop()
    {
        if (!IsPlaying)
        {
            _time = 0;
            return;
        }
        // The device is slightly behind the game's clock. If the sound is over soon, its end is still played and not cut off.
        if (!Loop && !IsPaused && Clip?.Seconds - _time < TailSeconds * Pitch) _voice?.PlayToEnd();
        else _voice?.Dispose();
        _voice = null;
        IsPlaying = IsPaused = false;
        _time = 0;
    }

    protected override void OnDisabled() => Stop();

    /// <summary>Continues the clip by one frame.</summary>
    internal void Step(float seconds)
    {
        if (!IsPlaying || IsPaused || Clip == null) return;
        _time += seconds * Pitch;
        if (_time >= Clip.Seconds)
        {
            if (!Loop)
            {
                Stop();
                return;
            }
            _time %= Math.Max(Clip.Seconds, 0.01f);
        }
        Measure();
    }

    /// <summary>
    /// Gives the source a voice, or takes it away. A source that can't be heard needs no voice, and continues later at the right position.
    /// </summary>
    internal void SetAudible(bool isAudible)
    {
        if (!IsPlaying || IsPaused || Clip == null) return;
        if (!isAudible || Loudness < AudibleThreshold)
        {
            _voice?.Tune(0, _pan, Math.Clamp(Pitch, 0.1f, 8));
            _voice?.Dispose();
            _voice = null;
            return;
        }
        if (Sounds.Device is var device && device != _device)
        {
            _voice?.Dispose();
            _voice = null; // the new device needs a new voice, which continues the clip at its current position
        }
        if (_voice == null && Clip.Seconds > 0) // the length is 0 while another program has locked the file
        {
            _voice = (_device = device).Open();
            _voice?.Restart(Clip, _time, Loop);
        }
        _voice?.Tune(Loudness, _pan, Math.Clamp(Pitch, 0.1f, 8));
    }

    private void Measure()
    {
        (var near, _pan) = Nearness();
        Loudness = Sounds.Muted && !IgnoresMute ? 0 : Math.Clamp(Volume, 0, 1) * (Group?.Gain ?? 1) * near;
    }

    private (float Near, float Side) Nearness()
    {
        if (SpatialBlend <= 0 || SoundListener.Current is not { } listener) return (1, 0);
        var (distance, side) = listener.Locate(Owner.Transform.WorldPosition);
        var rolled = MaxDistance <= MinDistance ? 1 : 1 - Math.Clamp((distance - MinDistance) / (MaxDistance - MinDistance), 0, 1);
        var blend = Math.Clamp(SpatialBlend, 0, 1);
        return (float.Lerp(1, rolled, blend), side * blend);
    }
}
