namespace Fernhallow;

/// <summary>Plays clips that are not in the <see cref="AudioDatabase"/>. The caller passes all settings.</summary>
public sealed partial class AudioManager
{
    /// <returns>The ID of the sound, or 0 if no sound was started.</returns>
    public ulong PlayOneShotSound(string track, SoundClip? clip, Vector2 position, float volume, float spatialBlend, float minDistance,
        float maxDistance, int priority, bool loop, bool clearClip, bool startMute, Action? finishedCallback = null)
    {
        if (clip == null || !_tracks.ContainsKey(track)) return 0;
        var sound = new AudioPropertiesSO
        {
            DataName = clip.Name,
            AudioClip = clip,
            CollectionGroup = Enum.Parse<ACollectionGroup>(track),
            SpatialBlend = spatialBlend,
            MinDistance = minDistance,
            MaxDistance = maxDistance,
            Priority = priority,
        };
        return PlayOneShotSound(sound, position, volume, loop, clearClip, startMute, finishedCallback);
    }

    /// <summary>
    /// Plays a clip. First moves the playing sources of effects back to the audio manager. Sources that now belong to another object stay
    /// there.
    /// </summary>
    public ulong NewPlayOneShotSound(string track, SoundClip? clip, Vector2 position, float volume, float spatialBlend, float minDistance,
        float maxDistance, int priority, bool loop, bool clearClip, bool startMute, Action? finishedCallback = null)
    {
        foreach (var item in _effects.TakeWhile(static e => e.Playing).Where(static e => !e.IsReparented)) item.ResetTransform();
        return PlayOneShotSound(track, clip, position, volume, spatialBlend, minDistance, maxDistance, priority, loop, clearClip, startMute,
            finishedCallback);
    }

    /// <summary>Plays a clip after <paramref name="duration"/> seconds. The caller has to run the routine.</summary>
    public IEnumerator<Wait> PlayOneShotSoundDelayed(string track, SoundClip? clip, Vector2 position, float volume, float spatialBlend,
        float duration, float minDistance, float maxDistance, int priority)
    {
        yield return Wait.Seconds(duration);
        PlayOneShotSound(track, clip, position, volume, spatialBlend, minDistance, maxDistance, priority, loop: false, clearClip: true,
            startMute: false);
    }
}
