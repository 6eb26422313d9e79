namespace Fernhallow.Engine;

/// <summary>Plays a clip from its object's place. It stops when the object is switched off.</summary>
public sealed class SoundSource : Component
{
    private const float LastBit = 0.1f;

    private ISoundVoice? _voice;
    private double _time;

    public SoundClip? Clip { get; set; }

    /// <summary>From 0 to 1.</summary>
    public float Volume { get; set; } = 1;

    /// <summary>2 is an octave higher and twice as fast.</summary>
    public float Pitch { get; set; } = 1;

    public bool Loop { get; set; }

    /// <summary>Lower is more important.</summary>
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

    /// <summary>Seconds into the clip. Setting it jumps there, or says where <see cref="Play"/> begins.</summary>
    public float PlaybackTime
    {
        get => (float)_time;
        set
        {
            _time = Math.Clamp(value, 0, Clip?.Seconds ?? 0);
            if (IsPlaying && Clip != null) _voice?.Restart(Clip, _time);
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
        _voice ??= Sounds.Device.Open();
        _voice?.Restart(Clip, _time);
        Tune();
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
        if (!Loop && !IsPaused && Clip?.Seconds - _time < LastBit * Pitch) _voice?.RunOut();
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
        if (Loop) _voice?.KeepFilled(Clip);
        Tune();
    }

    private void Tune() => _voice?.Tune(Math.Clamp(Volume, 0, 1) * (Group?.Gain ?? 1) * Nearness() * (Sounds.Muted ? 0 : 1), Math.Clamp(Pitch, 0.1f, 8));

    private float Nearness()
    {
        if (SpatialBlend <= 0 || SoundListener.Current is not { } ears) return 1;
        var distance = Vector2.Distance(ears.Owner.Transform.WorldPosition, Owner.Transform.WorldPosition);
        var rolled = MaxDistance <= MinDistance ? 1 : 1 - Math.Clamp((distance - MinDistance) / (MaxDistance - MinDistance), 0, 1);
        return float.Lerp(1, rolled, Math.Clamp(SpatialBlend, 0, 1));
    }
}
