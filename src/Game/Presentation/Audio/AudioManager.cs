/*
 * Plays sounds from three pools of sources that InitializeAudioManagement fills; until then the
 * play methods return 0. Each of them picks an item that isn't Playing, lets Take set it up and
 * give it a new id, and starts it unless asked not to. An item has at most one Pending routine, a
 * timed stop or a fade, and whoever plans another cancels the first. When that routine ends, Stop
 * frees the item. A caller keeps the id to stop the sound later, and a reused source no longer
 * answers to it.
 */
namespace Fernhallow.Presentation;

/// <summary>The sources of the game: ten for effects, five for music, four for sounds that follow each other. All are made once and used again.</summary>
public sealed class AudioManager : Component
{
    private const int MusicSources = 5;

    private readonly List<AudioPoolItem> _effects = [];
    private readonly List<AudioPoolItem> _music = [];
    private readonly List<AudioPoolItem> _adaptive = [];
    /// <summary>
    /// The last volume fade of a track, kept so that a new one can stop it.
    /// </summary>
    private readonly Dictionary<string, Routine> _faders = [];
    /// <summary>
    /// Raised before use, so the first id is 2 and 0 stays free to mean that nothing started.
    /// </summary>
    private ulong _idGiver = 1;

    public int _maxSounds { get; set; } = 10;

    public int _maxAdaptiveSounds { get; set; } = 4;

    /// <summary>
    /// Music comes first, so if a clip is held by several sources, a search by name finds the music
    /// one.
    /// </summary>
    private IEnumerable<AudioPoolItem> All => [.. _music, .. _adaptive, .. _effects];

    public void InitializeAudioManagement()
    {
        if (_effects.Count > 0) return;
        for (var i = 0; i < _maxSounds; i++) _effects.Add(Create("ZeltAudioPoolItem"));
        for (var i = 0; i < MusicSources; i++) _music.Add(Create("ZeltMusicItem"));
        for (var i = 0; i < _maxAdaptiveSounds; i++) _adaptive.Add(Create("AdaptiveMusicItem"));
    }

    /// <returns>The sound's id, or 0 when nothing was started.</returns>
    public ulong PlayOneShotSound(AudioPropertiesSO sound, Vector2 position, float volume, bool loop, bool clearClip, bool startMute, Action? finishedCallback = null)
    {
        if (sound.AudioClip == null || volume == 0 || _effects.Find(static e => !e.Playing) is not { } item) return 0;
        var id = Take(item, sound, position, volume, loop);
        // The source is taken but silent, and no end is planned: it stays taken until it is
        // stopped, and finishedCallback isn't called.
        if (startMute) return id;
        item.AudioSource.Play();
        if (!loop) item.Pending = Run(StopLater(item, id, sound.AudioClip.Seconds, clearClip, finishedCallback));
        return id;
    }

    /// <summary>Starts a loop. Unless it is to play beside the others, these fade out.</summary>
    public ulong PlayMusicWithLoop(AudioPropertiesSO sound, Vector2 position, bool forceAdditive, float startTime, bool startMute, string? track = null)
    {
        if (sound.AudioClip == null || sound.AudioClip.Seconds < startTime) return 0;
        if (!forceAdditive)
        {
            foreach (var old in _music.Where(static m => m.Playing).ToArray())
            {
                // A track that is fading out has a Pending routine and doesn't count as running,
                // so the same clip may start again on another source.
                if (old.AudioSource.Clip == sound.AudioClip && old.Pending == null)
                {
                    Log.Warning("Not playing a new track since it's the same as the one running");
                    return 0;
                }
                FadeOut(old, sound.Decrement, sound.Delay);
            }
        }
        // Fading tracks keep their sources until they are silent, so the new one needs another.
        if (_music.Find(static m => !m.Playing) is not { } item) return 0;
        var id = Take(item, sound, position, sound.Volume, loop: true);
        // Take has already chosen the group by CollectionGroup; a given track overrides it, so
        // this must come after.
        if (track != null) item.AudioSource.Group = SoundGroup.Find(track);
        if (!startMute)
        {
            item.AudioSource.Play();
            item.AudioSource.PlaybackTime = startTime;
        }
        return id;
    }

    public ulong PlayAdaptiveSound(AudioPropertiesSO sound, float volume, string? replaces)
    {
        if (sound.AudioClip == null || volume == 0) return 0;
        // From volume 1 this takes about 100 steps of 0.01 with 0.002 seconds between them, at
        // least some 0.2 seconds.
        if (replaces != null && Holding(AudioDatabase.GetAudioByAudioName(replaces)?.AudioClip, _adaptive) is { } old) FadeOut(old, 0.01f, 0.002f);
        if (_adaptive.Find(static a => !a.Playing) is not { } item) return 0;
        var id = Take(item, sound, Owner.Transform.WorldPosition, volume, sound.IsLoop);
        item.AudioSource.Play();
        item.AudioSource.PlaybackTime = sound.StartTime;
        if (!sound.IsLoop) item.Pending = Run(StopLater(item, id, sound.AudioClip.Seconds, true, null));
        return id;
    }

    public void StopSound(ulong id, float duration)
    {
        if (All.FirstOrDefault(i => i.Playing && i.ID == id) is not { } item) return;
        // The planned end goes, and its finishedCallback with it: a sound stopped by id doesn't
        // report that it finished.
        item.CancelPending();
        item.Pending = Run(StopLater(item, id, duration, true, null));
    }

    public void StopMusic()
    {
        foreach (var music in _music.Where(static m => m.Playing).ToArray()) FadeOut(music, 0.1f, 0.1f);
    }

    /// <summary>Stops a source now; nothing that was planned for it happens any more.</summary>
    public static void Stop(AudioPoolItem item, bool clearClip)
    {
        item.CancelPending();
        item.AudioSource.Stop();
        if (clearClip) item.AudioSource.Clip = null;
        // A moved source stays marked as playing, so the pool doesn't give it to another sound.
        item.Playing = item.Moved;
    }

    /// <summary>The source that holds a sound, playing or not.</summary>
    public AudioPoolItem? GetAMusicPlayingByName(string audioName) => Holding(AudioDatabase.GetAudioByAudioName(audioName)?.AudioClip, All);

    public float GetCurrentTimeOfMusic(string audioName) => GetAMusicPlayingByName(audioName)?.AudioSource.PlaybackTime ?? 0;

    public float GetCurrentTimeOfItem(ulong id) => All.FirstOrDefault(i => i.Playing && i.ID == id)?.AudioSource.PlaybackTime ?? 0;

    /// <summary>Puts the source of a sound under another object, which carries it from now on; the pool gets a new one.</summary>
    public SoundSource? ChangeAudioObjectParentByName(string audioName, Transform newParent)
    {
        if (GetAMusicPlayingByName(audioName) is not { } item)
        {
            Log.Error("NO AUDIO SOURCE WAS FOUND");
            return null;
        }
        var pool = _music.Contains(item) ? _music : _adaptive.Contains(item) ? _adaptive : _effects;
        item.SceneObject.SetParent(newParent.Owner, keepWorld: true);
        item.SceneObject.Position = Vector2.Zero;
        item.Playing = item.Moved = true;
        // The moved item stays in its list, where lookups by name still find it; this one takes
        // over its place as a usable source.
        pool.Add(Create(item.SceneObject.Name));
        return item.AudioSource;
    }

    /// <param name="volume">Decibels.</param>
    public void SetTrackVolume(string track, float volume, float fadeTime)
    {
        if (SoundGroup.Find(track) is not { } group) return;
        // Otherwise two fades would write Decibels in turn.
        if (_faders.Remove(track, out var running)) running.Stop();
        if (fadeTime <= 0) group.Decibels = volume;
        else _faders[track] = Run(Ramp(group, volume, fadeTime));
    }

    public static float GetTrackVolume(string track) => SoundGroup.Find(track)?.Decibels ?? float.MinValue;

    public void ChangeVolumeByTime(SoundSource source, float target, float seconds) =>
        Tweens.To(source, () => source.Volume, v => source.Volume = v, target, seconds).With(Ease.Linear);

    private AudioPoolItem Create(string name)
    {
        var source = new SoundSource();
        var thing = new SceneObject(name) { Components = { source } };
        Owner.Children.Add(thing);
        return new AudioPoolItem(thing, source);
    }

    private ulong Take(AudioPoolItem item, AudioPropertiesSO sound, Vector2 position, float volume, bool loop)
    {
        item.CancelPending();
        var source = item.AudioSource;
        source.Stop();
        (source.Clip, source.Volume, source.Pitch, source.Loop, source.Priority) = (sound.AudioClip, volume, sound.Pitch, loop, sound.Priority);
        (source.SpatialBlend, source.MinDistance, source.MaxDistance) = (sound.SpatialBlend, sound.MinDistance, sound.MaxDistance);
        source.Group = SoundGroup.Find(sound.CollectionGroup.ToString());
        item.SceneObject.Transform.WorldPosition = position;
        item.Playing = true;
        return item.ID = ++_idGiver;
    }

    private void FadeOut(AudioPoolItem item, float step, float interval)
    {
        item.CancelPending();
        item.Pending = Run(Fade());

        IEnumerator<Wait> Fade()
        {
            while (item.AudioSource.Volume > 0)
            {
                // At least 0.001 goes at each step, so a Decrement of 0 still ends the loop, after
                // about 1000 steps from volume 1.
                item.AudioSource.Volume = Math.Max(0, item.AudioSource.Volume - Math.Max(0.001f, step));
                yield return interval > 0 ? Wait.RealSeconds(interval) : Wait.Frame;
            }
            // Cleared first, because Stop cancels what is Pending, and that is this very routine.
            item.Pending = null;
            Stop(item, clearClip: true);
        }
    }

    private static IEnumerator<Wait> StopLater(AudioPoolItem item, ulong id, float seconds, bool clearClip, Action? finished)
    {
        yield return Wait.Seconds(seconds);
        if (item.ID != id) yield break; // the source plays something else by now
        // Stop would otherwise cancel this routine before it calls finished.
        item.Pending = null;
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
        // The loop ends before the fraction reaches 1, so the target is set here.
        group.Decibels = to;
    }

    /// <summary>
    /// Idle sources may have no clip, so a null clip must not be compared: it would match one of
    /// them.
    /// </summary>
    private static AudioPoolItem? Holding(SoundClip? clip, IEnumerable<AudioPoolItem> items) =>
        clip == null ? null : items.FirstOrDefault(i => i.AudioSource.Clip == clip);
}
