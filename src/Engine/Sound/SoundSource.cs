namespace Fernhallow.Engine;

/// <summary>Plays a clip from its object's place. It stops when the object is switched off.</summary>
public sealed class SoundSource : Component
{
    private const float TailSeconds = 0.1f;
    private const float AudibleThreshold = 0.0005f;

    private ISoundDevice? _device;
    private ISoundVoice? _voice;
    private double _time;
    private float _pan;

    public SoundClip? Clip { get; set; }

    /// <summary>It belongs to what everything else is muted for.</summary>
    public bool IgnoresMute { get; set; }

    /// <summary>From 0 to 1.</summary>
    public float Volume { get; set; } = 1;

    /// <summary>2 is an octave higher and twice as fast.</summary>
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

    /// <summary>Lower is more important: where too many play at once, the others go on unheard.</summary>
    public int Priority { get; set; } = 128;

    /// <summary>0 is as loud everywhere, 1 fades with the distance to the listener.</summary>
    public float SpatialBlend { get; set; }

    /// <summary>Full volume up to here.</summary>
    public float MinDistance { get; set; } = 1;

    /// <summary>Silent from here on.</summary>
    public float MaxDistance { get; set; } = 500;

    public SoundGroup? Group { get; set; } = SoundGroup.Sfx;

    public bool IsPlaying { get; private set; }

    public bool IsPaused { get; private set; }

    /// <summary>How loud it reaches the ear, from 0 to 1.</summary>
    public float Loudness { get; private set; }

    /// <summary>Seconds into the clip. Setting it jumps there, or says where <see cref="Play"/> begins.</summary>
    public float PlaybackTime
    {
        get => (float)(IsPlaying ? _voice?.Time ?? _time : _time);
        set
        {
            _time = Math.Clamp(value, 0, Clip?.Seconds ?? 0);
            if (IsPlaying && Clip != null) _voice?.Restart(Clip, _time, Loop);
        }
    }

    /// <summary>Starts the clip, begins anew when it plays already, or goes on after a pause.</summary>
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
        // The device is a little behind the game's clock: a sound that is all but over may end by itself.
        if (!Loop && !IsPaused && Clip?.Seconds - _time < TailSeconds * Pitch) _voice?.PlayToEnd();
        else _voice?.Dispose();
        _voice = null;
        IsPlaying = IsPaused = false;
        _time = 0;
    }

    protected override void OnDisabled() => Stop();

    /// <summary>One frame of playing.</summary>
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

    /// <summary>Gives it a voice or takes it away; what nobody hears costs nothing, and goes on from where it would be.</summary>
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
            _voice = null; // on another device it goes on from where it is by now
        }
        if (_voice == null && Clip.Seconds > 0) // else another program holds its file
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
        if (SpatialBlend <= 0 || SoundListener.Current is not { } ears) return (1, 0);
        var (distance, side) = ears.Locate(Owner.Transform.WorldPosition);
        var rolled = MaxDistance <= MinDistance ? 1 : 1 - Math.Clamp((distance - MinDistance) / (MaxDistance - MinDistance), 0, 1);
        var blend = Math.Clamp(SpatialBlend, 0, 1);
        return (float.Lerp(1, rolled, blend), side * blend);
    }
}
