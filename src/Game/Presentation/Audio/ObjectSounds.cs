/*
 * Gives objects of a scene their sounds, in two ways. Clicks, feedbacks, scene music and plain
 * animation sounds go by name to Zelt.AudioManager and use its pool; without a manager they stay
 * silent. Sounds with a place in the world get sources of their own, which WorldSound creates
 * under a Transform and sets up from AudioDatabase before they are played.
 */
namespace Fernhallow.Presentation;

public static class AudioKeys
{
    public const string BUTTON_CLICK = "FX_Plop";
}

/// <summary>Lets the button of its object be heard.</summary>
public sealed class ButtonWithSound : Component
{
    public string soundName { get; set; } = AudioKeys.BUTTON_CLICK;

    public void PlayButtonSound() => Zelt.AudioManager?.PlaySoundOneShotByName(soundName);

    /// <summary>
    /// soundName is read at each click, so it may be changed after the start.
    /// </summary>
    protected override void OnStarted() => Require<Button>().Clicked += PlayButtonSound;
}

/// <summary>What is heard in a scene from its beginning: all of it together.</summary>
public sealed class SceneMusic : Component
{
    public IReadOnlyList<string> Names { get; init; } = [];

    protected override void OnStarted()
    {
        // Must come before the loop: StopMusic fades whatever music plays, and would take the new
        // tracks too. forceAdditive then keeps the tracks from fading each other.
        Zelt.AudioManager?.StopMusic();
        foreach (var name in Names) Zelt.AudioManager?.PlaySoundWithLoopByName(name, forceAdditive: true);
    }
}

/// <summary>Shows or hides an object, each with a sound.</summary>
public sealed class EnableDisableObject : Component
{
    public SceneObject? objectToChange { get; set; }
    public string openSFX { get; set; } = "";
    public string closeSFX { get; set; } = "";

    public void EnableGO()
    {
        if (objectToChange.Alive()) objectToChange.Active = true;
    }

    public void DisableGO()
    {
        if (objectToChange.Alive()) objectToChange.Active = false;
    }

    /// <summary>
    /// EnableGO and DisableGO make no sound; a caller that wants both calls the matching sound
    /// method too.
    /// </summary>
    public void EnterSound() => Play(openSFX);

    public void ExitSound() => Play(closeSFX);

    private static void Play(string sound)
    {
        if (sound.Length > 0) Zelt.AudioManager?.PlaySoundOneShotByName(sound);
    }
}

/// <summary>The sound in a feedback.</summary>
public sealed class FeedbackSoundSnuvel : FeedbackStep
{
    private static readonly ResetAtRestart _reset = new(() => FeedbackTypeAuthorized = true);

    /// <summary>Off, feedbacks are seen but not heard.</summary>
    public static bool FeedbackTypeAuthorized { get; set; } = true;

    public string soundName { get; set; } = "";

    protected override void OnPlay()
    {
        if (FeedbackTypeAuthorized) Zelt.AudioManager?.PlaySoundOneShotByName(soundName);
    }
}

/// <summary>Sounds in the world that its animations ask for, from the place of the object.</summary>
public class PlayAudioAnimation : Component
{
    private SoundSource? audioSource;
    /// <summary>
    /// The name for which audioSource is set up. It changes after a successful Configure, so it
    /// still fits the source when a name isn't found.
    /// </summary>
    private string lastAudioName = "";

    public Transform? _targetTransform { get; set; }

    /// <summary>
    /// Falls back to the object's own Transform and keeps it. The source is placed under it once,
    /// so a later change of _targetTransform doesn't move it.
    /// </summary>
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
            if (!WorldSound.Configure(audioSource, audioName, loop: false)) return;
            lastAudioName = audioName;
        }
        // Starts the one source over, so a new request cuts off the sound before it.
        audioSource.Stop();
        audioSource.Play();
    }
}

/// <summary>What a workshop sounds like all day.</summary>
public sealed class PlayBuildingAudios : Component
{
    private readonly Dictionary<string, SoundSource> _audioSourcesDict = [];

    public List<string> _audioNames { get; init; } = [];

    public Transform? _targetTransform { get; set; }

    public Transform myParentTransform => _targetTransform ??= Owner.Transform;

    public void PlayAudios() => Run(Play());

    private IEnumerator<Wait> Play()
    {
        yield return Wait.Seconds(1);
        foreach (var name in _audioNames)
        {
            if (name.Length == 0) continue;
            // A source is kept for each name, so a second PlayAudios, or a name listed twice,
            // reuses it instead of layering the loop.
            if (!_audioSourcesDict.TryGetValue(name, out var source)) _audioSourcesDict[name] = source = WorldSound.Create("AudioBuilding", myParentTransform);
            if (WorldSound.Configure(source, name, loop: true)) source.Play();
        }
    }
}

/// <summary>Sources that belong to an object of the world instead of the pool.</summary>
internal static class WorldSound
{
    internal static SoundSource Create(string name, Transform under)
    {
        var source = new SoundSource();
        under.Owner.Children.Add(new SceneObject(name) { Components = { source } });
        return source;
    }

    /// <summary>
    /// Copies the sound's settings into the source. Whether it loops is the caller's choice, not
    /// IsLoop, and the group is Sfx even for a sound listed as MUSIC. A name that isn't found
    /// leaves the source as it was and returns false.
    /// </summary>
    internal static bool Configure(SoundSource source, string audioName, bool loop)
    {
        if (AudioDatabase.GetAudioByAudioName(audioName) is not { } sound)
        {
            Log.Error("AudioPropertiesSO for audio " + audioName + " was not found");
            return false;
        }
        (source.Clip, source.Volume, source.Loop, source.SpatialBlend) = (sound.AudioClip, sound.Volume, loop, sound.SpatialBlend);
        (source.MinDistance, source.MaxDistance, source.Group) = (sound.MinDistance, sound.MaxDistance, SoundGroup.Sfx);
        return true;
    }
}
