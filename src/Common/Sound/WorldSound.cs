namespace Fernhallow;

/// <summary>The two groups of the mixer: music and effects.</summary>
public sealed class AudioMixerRef
{
    private AudioMixerRef()
    {
    }

    public static AudioMixerRef Instance { get; } = new();

    public SoundGroup Music_Group => SoundGroup.Music;

    public SoundGroup SFX_Group => SoundGroup.Sfx;
}

/// <summary>Creates sound sources that belong to an object in the world, not to the pool of the <see cref="AudioManager"/>.</summary>
internal static class WorldSound
{
    internal static SoundSource Create(string name, Transform under)
    {
        var source = new SoundSource();
        under.Owner.Children.Add(new SceneObject(name) { Components = { source } });
        return source;
    }

    /// <returns>The settings of the sound, or null if there is no such sound.</returns>
    internal static AudioPropertiesSO? Configure(SoundSource source, string audioName, bool loop)
    {
        if (AudioDatabase.GetAudioByAudioName(audioName) is not { } sound)
        {
            Log.Error("AudioPropertiesSO for audio " + audioName + " was not found");
            return null;
        }
        (source.Clip, source.Volume, source.Loop, source.SpatialBlend) = (sound.AudioClip, sound.Volume, loop, sound.SpatialBlend);
        (source.MinDistance, source.MaxDistance, source.Group) = (sound.MinDistance, sound.MaxDistance, AudioMixerRef.Instance.SFX_Group);
        return sound;
    }
}
