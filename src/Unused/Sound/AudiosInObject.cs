/*
 * Creates a sound source under this object for each usable name in the list. SetAudiosToObject
 * only starts a routine, which waits one second before SetAudios does the work.
 */
namespace Fernhallow;

/// <summary>Adds sounds to an object of the scenery, such as a brook.</summary>
public sealed class AudiosInObject : Component
{
    private readonly List<SoundSource> _audioSources = [];

    public IReadOnlyList<string> _audios { get; init; } = [];

    public float volume { get; set; } = 0.5f;

    public void SetAudiosToObject() => Run(SetLater());

    private IEnumerator<Wait> SetLater()
    {
        yield return Wait.Seconds(1);
        SetAudios();
    }

    private void SetAudios()
    {
        _audioSources.Clear();
        foreach (var name in _audios)
        {
            // Skips empty names, and names for which there is no audio manager or no source comes
            // back.
            if (name.Length == 0 || Zelt.AudioManager?.SetMusicAudioObjectInNewParent(
                name, Owner.Transform, forceAdditive: true, startMute: false) is not { } source) continue;
            source.Volume = volume;
            _audioSources.Add(source);
            Log.Info("Audio added to object: " + name);
        }
    }
}
