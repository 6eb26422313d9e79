namespace Fernhallow;

/// <summary>Plays the sounds that the animation clips of the same object ask for, at the position of this object.</summary>
public class PlayAudioAnimation : Component
{
    private SoundSource? audioSource;
    private string lastAudioName = "";
    private AudioPropertiesSO? _sound;
    private double _cooldownEnd;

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
            (lastAudioName, _sound, _cooldownEnd) = (audioName, sound, 0);
        }
        if (Time.RealSeconds < _cooldownEnd) return; // during the cooldown, a repeated sound such as the stroke of an axe is left out
        _cooldownEnd = Time.RealSeconds + _sound!.Cooldown;
        audioSource.Stop();
        (audioSource.Clip, audioSource.Pitch) = ToneLimiter.Choose(_sound).PickTake();
        audioSource.Play();
    }

    protected override void OnStarted()
    {
        HandleOperation(nameof(PlaySpatialAudio), PlaySpatialAudio);
        HandleOperation(nameof(PlayOneShotAudio), PlayOneShotAudio);
    }

    /// <summary>Registers a callback for an operation that animation clips can call.</summary>
    protected virtual void HandleOperation(string operation, Action<string> act) => Owner.Get<Animator>()?.On(operation, act);
}
