/*
 * Plays sounds by name, either as one-shots or through a source placed under this object.
 * PlayAudioInCharacter keeps that source in a field and replaces it through SetAudio when another
 * clip is requested.
 */
namespace Fernhallow;

/// <summary>Plays sounds that an animation names. The class is deprecated; use <see cref="PlayAudioAnimation"/> instead.</summary>
public sealed class ZeltAudiosAnimation : Component
{
    private SoundSource? _audioSource;

    public void PlayAudio(string audioName)
    {
        Log.Error("Called PlayAudio, stop using this class since is deprecated");
        Zelt.AudioManager?.PlaySoundOneShotByName(audioName);
    }

    public void PlayAudioInCharacter(string audioName)
    {
        Log.Error("Called PlayAudioInCharacter, stop using this class since is deprecated");
        if (audioName.Length == 0) return;
        var clip = AudioDatabase.GetAudioByAudioName(audioName)?.AudioClip;
        // SetAudio also plays the sound, so the other branch only has to play it. A null source,
        // as before the first call, leads to SetAudio too.
        if (_audioSource == null || _audioSource.Clip != clip) SetAudio(audioName);
        else Zelt.AudioManager?.PlayNewParentedSound(audioName);
    }

    public void SetAudio(string audioName)
    {
        _audioSource = Zelt.AudioManager?.SetSFXAudioObjectInNewParent(audioName, Owner.Transform, false);
        Zelt.AudioManager?.PlayNewParentedSound(audioName);
    }
}
