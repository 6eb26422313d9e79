namespace Fernhallow;

/// <summary>Finds sounds by name, and moves their sources to other objects.</summary>
public sealed partial class AudioManager
{
    private IEnumerable<AMusicItem> All => _music.Concat(_adaptive).Concat(_effects);

    public SoundGroup? GetAudioGroupFromTrackName(string name) => _tracks.GetValueOrDefault(name)?.Group;

    /// <summary>Finds the first source with a clip, even if it isn't playing. If there is none, the parameter isn't changed.</summary>
    public static bool TryGetAudioSource(SoundClip clip, IEnumerable<AMusicItem> items, ref SoundSource? source)
    {
        AMusicItem? item = null;
        if (TryGetAMusicItem(clip, items, ref item)) source = item!.AudioSource;
        return item != null;
    }

    /// <inheritdoc cref="TryGetAudioSource"/>
    public static bool TryGetAMusicItem(SoundClip clip, IEnumerable<AMusicItem> items, ref AMusicItem? item)
    {
        if (items.FirstOrDefault(i => i.AudioSource.Clip == clip) is not { } found) return false;
        item = found;
        return true;
    }

    /// <summary>Finds the pooled source of a sound, even if it isn't playing. Music is searched first, and effects last.</summary>
    public AMusicItem? GetAMusicPlayingByName(string audioName)
    {
        RemoveDestroyed();
        return AudioDatabase.GetAudioByAudioName(audioName) is { } sound ? All.FirstOrDefault(i => sound.Contains(i.AudioSource.Clip))
            : null;
    }

    /// <summary>Finds the source of a sound, even if it isn't playing.</summary>
    public SoundSource? GetAudioSourceOfCurrentAudioPlayingByName(string audioName) => GetAMusicPlayingByName(audioName)?.AudioSource;

    /// <inheritdoc cref="GetAudioSourceOfCurrentAudioPlayingByName"/>
    public SoundSource? GetAudioSourceOfCurrentSFXPlayingByName(string audioName) => GetAMusicPlayingByName(audioName)?.AudioSource;

    public float GetCurrentTimeOfMusic(string audioName) => GetAMusicPlayingByName(audioName)?.AudioSource.PlaybackTime ?? 0;

    public float GetCurrentTimeOfMusic(ulong musicId) => TimeOf(_music, musicId);

    /// <param name="itemId">ID of an adaptive sound.</param>
    public float GetCurrentTimeOfItem(ulong itemId) => TimeOf(_adaptive, itemId);

    /// <summary>Starts a sound that was prepared with <c>startMute</c>, and is still silent.</summary>
    public void PlayParentedSound(string clipName)
    {
        if (GetAMusicPlayingByName(clipName) is { } item) item.AudioSource.Play();
        else Log.Error("AudioSource with audio " + clipName + " was not found");
    }

    /// <summary>
    /// Moves the source of a sound to another object, and leaves it there for good. The pool gets a new source in its place.
    /// </summary>
    public SoundSource? ChangeAudioObjectParentByName(string audioName, Transform newParent)
    {
        if (AudioDatabase.GetAudioByAudioName(audioName) == null) Log.Error("NO AUDIO WITH NAME " + audioName + " WAS FOUND");
        else if (GetAMusicPlayingByName(audioName) is { } item) return Move(item, newParent);
        else Log.Error("NO AUDIO SOURCE WAS FOUND");
        return null;
    }

    /// <summary>Moves the source with this ID to another object. The ID is needed if several objects may have the same sound.</summary>
    public SoundSource? ChangeAudioObjectParent(ulong id, Transform newParent) => FindById(id) is { } item ? Move(item, newParent) : null;

    /// <summary>Moves a source to another object. The source stays in its pool.</summary>
    public static void HandleAudioChange(SoundSource audioSource, Transform transform)
    {
        audioSource.Owner.SetParent(transform.Owner, keepWorld: true);
        audioSource.Owner.Position = Vector2.Zero;
    }

    /// <summary>Restores the settings of a source from the <see cref="AudioDatabase"/>.</summary>
    public void ResetAudioSourceWithAudioProperties(string audioName)
    {
        if (AudioDatabase.GetAudioByAudioName(audioName) is not { } sound || GetAMusicPlayingByName(audioName) is not { } item) return;
        var source = item.AudioSource;
        (source.Volume, source.SpatialBlend, source.Pitch) = (sound.Volume, sound.SpatialBlend, sound.Pitch);
        (source.Loop, source.Priority) = (sound.IsLoop, sound.Priority);
    }

    private static float TimeOf(IEnumerable<AMusicItem> items, ulong id) =>
        items.FirstOrDefault(i => i.Playing && i.ID == id && i.SceneObject.Alive())?.AudioSource.PlaybackTime ?? 0;

    private AMusicItem? FindById(ulong id) => All.FirstOrDefault(i => i.Playing && i.ID == id && i.SceneObject.Alive());

    private SoundSource Move(AMusicItem item, Transform newParent)
    {
        HandleAudioChange(item.AudioSource, newParent);
        item.Playing = item.IsReparented = true;
        if (item is not AudioPoolItem pooled) _adaptive.Add(CreateAdaptiveSound());
        else if (_music.Contains(pooled)) _music.Add(CreateZeltMusicItem());
        else _effects.Add(CreateZeltAudioPoolItem());
        return item.AudioSource;
    }

    /// <summary>Removes sources that were destroyed together with the object to which they belonged.</summary>
    private void RemoveDestroyed()
    {
        _music.RemoveAll(static i => !i.SceneObject.Alive());
        _adaptive.RemoveAll(static i => !i.SceneObject.Alive());
        _effects.RemoveAll(static i => !i.SceneObject.Alive());
    }
}
