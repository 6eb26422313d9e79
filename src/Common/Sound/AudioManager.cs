namespace Fernhallow;

/// <summary>
/// Plays all sounds of the game. There are ten sources for effects, five for music, and four for adaptive sounds. They are created once and
/// then reused.
/// </summary>
public sealed partial class AudioManager : Component
{
    private const int MusicSources = 5;
    private const float SilentVolume = 0.0001f;
    private const string JingleFolder = "Stings";
    private const float DuckUnderJingle = 0.35f; // makes the music 9 dB quieter
    private const float DuckUnderSpeech = 0.63f; // makes the music 4 dB quieter
    private const float DuckSeconds = 0.2f;
    private const float UnduckSeconds = 1.2f;
    private const float ResumeSeconds = 1;
    private const float SpeechPauseSeconds = 3; // the music stays quiet between two lines of a dialogue
    private const float MaxFrameSeconds = 0.125f; // a longer frame, for example while a scene loads, would end a fade at once

    private readonly List<AudioPoolItem> _effects = [];
    private readonly List<AudioPoolItem> _music = [];
    private readonly List<AMusicItem> _adaptive = [];
    private readonly Dictionary<string, TrackInfo> _tracks = [];
    private readonly RepeatAttenuation _attenuation = new();
    private ulong _idGiver = 1;
    private AMusicItem? _speech;
    private double _jingleEnd;
    private double _speechEnd;
    private Routine? _ducking;

    /// <summary>The groups of the mixer. If this is null, no sound is played.</summary>
    public IReadOnlyList<SoundGroup>? _mixer { get; set; } = SoundGroup.All;

    public int _maxSounds { get; set; } = 10;

    public int _maxAdaptiveSounds { get; set; } = 4;

    public void InitializeAudioManagement()
    {
        if (_mixer == null || _effects.Count > 0) return;
        foreach (var group in _mixer) _tracks[group.Name] = new TrackInfo { Name = group.Name, Group = group };
        for (var i = 0; i < _maxSounds; i++) _effects.Add(CreateZeltAudioPoolItem());
        for (var i = 0; i < MusicSources; i++) _music.Add(CreateZeltMusicItem());
        for (var i = 0; i < _maxAdaptiveSounds; i++) _adaptive.Add(CreateAdaptiveSound());
    }

    /// <returns>The ID of the sound, or 0 if no sound was started.</returns>
    public ulong PlayOneShotSound(
        AudioPropertiesSO sound, Vector2 position, float volume, bool loop, bool clearClip, bool startMute, Action? finishedCallback = null)
    {
        if (sound.AudioClip == null || volume == 0 || _effects.Find(static e => !e.Playing) is not { } item) return 0;
        if (!_attenuation.CanPlay(sound, Time.RealSeconds)) return 0;
        var chosen = ToneLimiter.Choose(sound);
        if (chosen != sound) (sound, volume) = (chosen, volume * chosen.Volume / sound.Volume);
        var id = StartSound(item, sound, position, loop ? volume : volume * _attenuation.RegisterPlay(sound, Time.RealSeconds), loop);
        if (startMute) return id;
        item.AudioSource.Play();
        if (sound.ParentFolder?.DataName == JingleFolder && item.AudioSource.Loudness > 0) DuckMusic(Length(item));
        if (!loop) item.StopRoutine = Run(StopLater(item, id, Length(item), clearClip, finishedCallback));
        return id;
    }

    /// <summary>Starts a loop. All other loops fade out, unless <paramref name="forceAdditive"/> is true.</summary>
    public ulong PlayMusicWithLoop(
        AudioPropertiesSO sound, Vector2 position, bool forceAdditive, float startTime, bool startMute, string? track = null)
    {
        if (sound.AudioClip == null || sound.AudioClip.Seconds < startTime) return 0;
        if (track != null && GetAudioGroupFromTrackName(track) == null) return 0;
        if (!forceAdditive)
        {
            foreach (var old in _music.Where(static m => m.Playing && m.SceneObject.Alive()).ToArray())
            {
                if (old.AudioSource.Clip == sound.AudioClip && old.FadeRoutine == null)
                {
                    Log.Error("Not playing a new track since it's the same as the one running");
                    return 0;
                }
                FadeOut(old, sound.Decrement > 0 ? sound.Decrement : 0.1f, sound.Delay);
            }
        }
        if (_music.Find(static m => !m.Playing) is not { } item) return 0;
        var id = StartSound(item, sound, position, sound.Volume, loop: true);
        if (track != null) item.AudioSource.Group = GetAudioGroupFromTrackName(track);
        item.AudioSource.PlaybackTime = startTime;
        if (!startMute) item.AudioSource.Play();
        return id;
    }

    /// <param name="idToChange">ID of the adaptive sound that is replaced, or 0.</param>
    public ulong PlayAdaptiveSound(AudioPropertiesSO sound, float volume, ulong idToChange)
    {
        if (sound.AudioClip == null || volume == 0) return 0;
        if (idToChange != 0 && _adaptive.Find(a => a.Playing && a.ID == idToChange) is { } old)
        {
            if (old.FadesAtExit) FadeOut(old, 0.01f, 0.002f);
            else Stop(old, clearClip: true);
        }
        if (_adaptive.Find(static a => !a.Playing) is not { } item) return 0;
        var id = StartSound(item, sound, Owner.Transform.WorldPosition, volume, sound.IsLoop);
        item.FadesAtExit = sound.FadeExit;
        item.AudioSource.PlaybackTime = sound.StartTime;
        item.AudioSource.Play();
        if (!sound.IsLoop) item.StopRoutine = Run(StopLater(item, id, Length(item, sound.StartTime), true, null));
        return id;
    }

    /// <param name="duration">Seconds until the sound stops.</param>
    public void StopSound(ulong id, float duration, bool clearClip = true)
    {
        if (FindById(id) is not { } item) return;
        item.CancelPending();
        item.StopRoutine = Run(StopLater(item, id, duration, clearClip, null));
    }

    /// <summary>Plays one word of a voice, and stops the word before. The music is quieter meanwhile.</summary>
    internal void Speak(AudioPropertiesSO voice, float pitch, float volume)
    {
        var source = (_speech ??= new AMusicItem("Mouth", Owner.Transform)).AudioSource;
        (source.Clip, var own) = voice.PickTake();
        (source.Pitch, source.Volume) = (own * pitch, voice.Volume * volume);
        source.Play();
        if (source.Loudness == 0) return;
        _speechEnd = Time.RealSeconds + SpeechPauseSeconds;
        UpdateDucking();
    }

    internal void StopSpeech() => _speech?.AudioSource.Stop();

    /// <summary>Fades out the music and pauses it until <see cref="ResumeMusic"/> is called. The sounds of the forest continue.</summary>
    public void PauseMusic(float seconds = 1)
    {
        foreach (var item in Pieces) Fade(item, 0, seconds);
    }

    public void ResumeMusic()
    {
        foreach (var item in Pieces)
        {
            if (item.AudioSource.IsPaused) item.AudioSource.Play();
            Fade(item, item.Volume, ResumeSeconds);
        }
    }

    public void StopMusic()
    {
        foreach (var music in _music.Where(static m => m.Playing && m.SceneObject.Alive()).ToArray()) FadeOut(music, 0.1f, 0.1f);
    }

    /// <summary>Stops a source at once, and cancels its planned changes.</summary>
    public static void Stop(AMusicItem item, bool clearClip)
    {
        item.CancelPending();
        item.AudioSource.Stop();
        if (clearClip) item.AudioSource.Clip = null;
        item.Playing = item.IsReparented;
    }

    /// <param name="volume">The new volume in decibels.</param>
    public void SetTrackVolume(string track, float volume, float fadeTime)
    {
        if (_tracks.GetValueOrDefault(track) is not { } info) return;
        info.TrackFader?.Stop();
        if (fadeTime <= 0) info.Group.Decibels = volume;
        else info.TrackFader = Run(Ramp(info.Group, volume, fadeTime));
    }

    public static float GetTrackVolume(string track) => SoundGroup.Find(track)?.Decibels ?? float.MinValue;

    /// <summary>Fades a source in or out. A source that fades out is stopped at the end. The caller has to run the routine.</summary>
    public static IEnumerator<Wait> ChangeVolumeByTime(bool isUpward, AMusicItem item, float volumeTarget, float fadeTime)
    {
        const float upwardPace = 0.3f;
        var source = item.AudioSource;
        if (isUpward)
        {
            source.Volume = 0;
            item.Playing = true;
            source.Play();
            while (source.Volume < volumeTarget)
            {
                source.Volume = Math.Min(volumeTarget, source.Volume + upwardPace * Time.Delta / Math.Max(fadeTime, SilentVolume));
                yield return Wait.Frame;
            }
            yield break;
        }
        for (var start = source.Volume; source.Volume > Math.Max(volumeTarget, SilentVolume);)
        {
            source.Volume = Math.Max(0, source.Volume - start * Time.Delta / Math.Max(fadeTime, SilentVolume));
            yield return Wait.Frame;
        }
        Stop(item, clearClip: false);
        source.Volume = 0;
    }

    /// <summary>Fades out a piece of music, and then fades in another one on the same source. The caller has to run the routine.</summary>
    public IEnumerator<Wait> ChangeAudioWithInterpolation(string currentMusic, string newMusic, float fadeTime)
    {
        if (GetAMusicPlayingByName(currentMusic) is not { } item || AudioDatabase.GetAudioByAudioName(newMusic)?.AudioClip is not { } next)
            yield break;
        for (var down = ChangeVolumeByTime(false, item, 0, fadeTime); down.MoveNext();) yield return down.Current;
        item.AudioSource.Clip = next;
        for (var up = ChangeVolumeByTime(true, item, 1, fadeTime); up.MoveNext();) yield return up.Current;
    }

    private AudioPoolItem CreateZeltAudioPoolItem() => new("ZeltAudioPoolItem", Owner.Transform);

    private AudioPoolItem CreateZeltMusicItem() => new("ZeltMusicItem", Owner.Transform);

    private AMusicItem CreateAdaptiveSound() => new("AdaptiveMusicItem", Owner.Transform);

    private ulong StartSound(AMusicItem item, AudioPropertiesSO sound, Vector2 position, float volume, bool loop)
    {
        item.CancelPending();
        item.ResetTransform();
        var source = item.AudioSource;
        source.Stop();
        (source.Clip, source.Pitch) = sound.PickTake();
        (source.Volume, source.Loop, source.Priority) = (volume, loop, sound.Priority);
        (source.SpatialBlend, source.MinDistance, source.MaxDistance) = (sound.SpatialBlend, sound.MinDistance, sound.MaxDistance);
        source.Group = GetAudioGroupFromTrackName(sound.CollectionGroup.ToString());
        item.SceneObject.Transform.WorldPosition = position;
        (item.Volume, item.IsFadingOut, item.Playing) = (volume, false, true);
        return item.ID = ++_idGiver;
    }

    private AudioPoolItem[] Pieces =>
        [.. _music.Where(static m => m.Playing && !m.IsFadingOut && m.SceneObject.Alive() && m.AudioSource.Group == SoundGroup.Music)];

    /// <summary>Changes the volume of a source within some seconds. A source that has become silent is paused.</summary>
    private void Fade(AMusicItem item, float to, float seconds)
    {
        item.CancelPending();
        item.FadeRoutine = Run(Move(item.AudioSource));

        IEnumerator<Wait> Move(SoundSource source)
        {
            var step = item.Volume / seconds;
            while (source.Volume != to)
            {
                var maxChange = step * Math.Min(Time.UnscaledDelta, MaxFrameSeconds);
                source.Volume += Math.Clamp(to - source.Volume, -maxChange, maxChange);
                yield return Wait.Frame;
            }
            if (to == 0) source.Pause();
            item.FadeRoutine = null;
        }
    }

    /// <summary>Makes the music quieter while a jingle plays.</summary>
    private void DuckMusic(float seconds)
    {
        _jingleEnd = Math.Max(_jingleEnd, Time.RealSeconds + seconds - UnduckSeconds);
        UpdateDucking();
    }

    private void UpdateDucking()
    {
        if (_ducking?.Running != true) _ducking = Run(Follow(SoundGroup.Music));

        IEnumerator<Wait> Follow(SoundGroup music)
        {
            do
            {
                var share = Time.RealSeconds < _jingleEnd ? DuckUnderJingle : Time.RealSeconds < _speechEnd ? DuckUnderSpeech : 1;
                var step = (1 - DuckUnderJingle) * Math.Min(Time.UnscaledDelta, MaxFrameSeconds)
                    / (share < music.Ducking ? DuckSeconds : UnduckSeconds);
                music.Ducking = share < music.Ducking ? Math.Max(share, music.Ducking - step) : Math.Min(share, music.Ducking + step);
                yield return Wait.Frame;
            }
            while (music.Ducking < 1);
        }
    }

    /// <summary>
    /// Fades out a source smoothly, and stops it. The volume falls by <paramref name="step"/> in every <paramref name="interval"/> seconds.
    /// </summary>
    private void FadeOut(AMusicItem item, float step, float interval)
    {
        item.CancelPending();
        item.IsFadingOut = true;
        item.FadeRoutine = Run(Fade());

        IEnumerator<Wait> Fade()
        {
            step = Math.Max(0.001f, step);
            while (item.AudioSource.Volume > 0)
            {
                item.AudioSource.Volume = Math.Max(
                    0, item.AudioSource.Volume - (interval > 0 ? step * Math.Min(Time.UnscaledDelta, MaxFrameSeconds) / interval : step));
                yield return Wait.Frame;
            }
            item.FadeRoutine = null;
            Stop(item, clearClip: true);
        }
    }

    private static float Length(AMusicItem item, float from = 0) => (item.AudioSource.Clip!.Seconds - from) / item.AudioSource.Pitch;

    private static IEnumerator<Wait> StopLater(AMusicItem item, ulong id, float seconds, bool clearClip, Action? finished)
    {
        yield return Wait.Seconds(seconds);
        if (item.ID != id) yield break; // the source plays another sound by now
        item.StopRoutine = null;
        Stop(item, clearClip);
        finished?.Invoke();
    }

    private static IEnumerator<Wait> Ramp(SoundGroup group, float to, float seconds)
    {
        var from = group.Decibels;
        for (var passed = 0f; passed < seconds; passed += Time.UnscaledDelta)
        {
            group.Decibels = float.Lerp(from, to, passed / seconds);
            yield return Wait.Frame;
        }
        group.Decibels = to;
    }
}
