namespace Fernhallow;

/// <summary>Sounds in the world that the clips of its object ask for, from where it stands.</summary>
public class PlayAudioAnimation : Component
{
    private SoundSource? audioSource;
    private string lastAudioName = "";
    private AudioPropertiesSO? _sound;
    private double _free;

    public Transform? _targetTransform { get; set; }

    /// <inheritdoc cref="SoundSource.IgnoresMute"/>
    public bool IgnoresMute { get; init; }

    public virtual Transform myParentTransform => _targetTransform ??= Owner.Transform;

    public virtual void PlayOneShotAudio(string audioName)
    {
        if (audioName.Length > 0) Zelt.AudioManager?.PlaySoundOneShotByName(audioName);
    }

    public virtual void PlaySpatialAudio(string audioName)
    {
        if (audioName.Length == 0) return;
        if (audioName != lastAudioName || audioSource == null)
        {
            audioSource ??= WorldSound.Create("AudioAnimationSource", myParentTransform);
            audioSource.IgnoresMute = IgnoresMute;
            if (WorldSound.Configure(audioSource, audioName, loop: false) is not { } sound) return;
            (lastAudioName, _sound, _free) = (audioName, sound, 0);
        }
        if (Time.RealSeconds < _free) return; // nobody wants to hear every stroke of an axe
        _free = Time.RealSeconds + _sound!.Rest;
        audioSource.Stop();
        (audioSource.Clip, audioSource.Pitch) = Chimes.Choose(_sound).Draw();
        audioSource.Play();
    }

    protected override void OnStarted()
    {
        Answer(nameof(PlaySpatialAudio), PlaySpatialAudio);
        Answer(nameof(PlayOneShotAudio), PlayOneShotAudio);
    }

    /// <summary>Acts whenever a clip calls the operation.</summary>
    protected virtual void Answer(string operation, Action<string> act) => Owner.Get<Animator>()?.On(operation, act);
}
