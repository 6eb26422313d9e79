namespace Fernhallow;

/// <summary>Finds what plays by the name of its sound, and hands sources to the objects that carry them.</summary>
public sealed partial class AudioManager
{
    private IEnumerable<AMusicItem> All => _music.Concat(_adaptive).Concat(_effects);

    public SoundGroup? GetAudioGroupFromTrackName(string name) => _tracks.GetValueOrDefault(name)?.Group;

    /// <summary>The first one that holds a clip, playing or not. Without one the source stays what it was.</summary>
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

    /// <summary>What holds a sound, playing or not: music first, effects last.</summary>
    public AMusicItem? GetAMusicPlayingByName(string audioName)
    {
        RemoveDestroyed();
        return AudioDatabase.GetAudioByAudioName(audioName) is { } sound ? All.FirstOrDefault(i => sound.Contains(i.AudioSource.Clip))
            : null;
    }

    /// <summary>The same, only its source.</summary>
    public SoundSource? GetAudioSourceOfCurrentAudioPlayingByName(string audioName) => GetAMusicPlayingByName(audioName)?.AudioSource;

    /// <inheritdoc cref="GetAudioSourceOfCurrentAudioPlayingByName"/>
    public SoundSource? GetAudioSourceOfCurrentSFXPlayingByName(string audioName) => GetAMusicPlayingByName(audioName)?.AudioSource;

    public float GetCurrentTimeOfMusic(string audioName) => GetAMusicPlayingByName(audioName)?.AudioSource.PlaybackTime ?? 0;

    public float GetCurrentTimeOfMusic(ulong musicId) => TimeOf(_music, musicId);

    /// <param name="itemId">Of an adaptive sound.</param>
    public float GetCurrentTimeOfItem(ulong itemId) => TimeOf(_adaptive, itemId);

    /// <summary>Starts a sound that was begun without being heard.</summary>
    public void PlayParentedSound(string clipName)
    {
        if (GetAMusicPlayingByName(clipName) is { } item) item.AudioSource.Play();
        else Log.Error("AudioSource with audio " + clipName + " was not found");
    }

    /// <summary>Puts the source of a sound under another object, which carries it from now on; the pool gets a new one.</summary>
    public SoundSource? ChangeAudioObjectParentByName(string audioName, Transform newParent)
    {
        if (AudioDatabase.GetAudioByAudioName(audioName) == null) Log.Error("NO AUDIO WITH NAME " + audioName + " WAS FOUND");
        else if (GetAMusicPlayingByName(audioName) is { } item) return Move(item, newParent);
        else Log.Error("NO AUDIO SOURCE WAS FOUND");
        return null;
    }

    /// <summary>The same for a sound that was just started: another object may carry the same sound already.</summary>
    public SoundSource? ChangeAudioObjectParent(ulong id, Transform newParent) => FindById(id) is { } item ? Move(item, newParent) : null;

    /// <summary>Lets an object carry a source; the pools are not told.</summary>
    public static void HandleAudioChange(SoundSource audioSource, Transform transform)
    {
        audioSource.Owner.SetParent(transform.Owner, keepWorld: true);
        audioSource.Owner.Position = Vector2.Zero;
    }

    /// <summary>Gives the source of a sound its authored settings back.</summary>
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

    /// <summary>Sources that went with the object that carried them.</summary>
    private void RemoveDestroyed()
    {
        _music.RemoveAll(static i => !i.SceneObject.Alive());
        _adaptive.RemoveAll(static i => !i.SceneObject.Alive());
        _effects.RemoveAll(static i => !i.SceneObject.Alive());
    }
}
