/*
 * Shows one emotion at a time over a neighbour's head, with an object that a pool lends out
 * repeatedly. Compose builds this object with a hidden bubble for each emotion. PlayEmotion
 * switches on the matching bubble and sets its end time, and OnLateFrame then moves the object
 * along until the time is up or the neighbour becomes inactive. StopEmotion and OnDisabled both go
 * through Hide, which resets the state so that PlayEmotion accepts the next emotion.
 */
namespace Fernhallow;

/// <summary>Settings of an emotion: its duration in seconds and the scene object that shows it.</summary>
public sealed record CharacterEmotionConfig(CharacterEmotions emotion, float duration, SceneObject emotionObject);

/// <summary>
/// Sprites of emotions over a neighbour's head. They follow the neighbour until the emotion ends, and then return to their pool.
/// </summary>
public sealed class CharacterEmotionController : Component
{
    public const string EMOTION_POOL_NAME = "CharacterEmotion";

    private static readonly (CharacterEmotions Emotion, float Seconds)[] _lengths =
    [
        (CharacterEmotions.Joy, 2.2f), (CharacterEmotions.Star, 1.8f), (CharacterEmotions.Sad, 3), (CharacterEmotions.Impact, 1.2f),
        (CharacterEmotions.Flowers, 2.6f),
    ];

    private double _end;

    public required IReadOnlyList<CharacterEmotionConfig> EmotionConfigs { get; init; }

    public IReadOnlyDictionary<CharacterEmotions, CharacterEmotionConfig> EmotionConfigDictionary =>
        field ??= EmotionConfigs.ToDictionary(static c => c.emotion);

    public bool IsPlayingEmotion { get; private set; }
    public CharacterEmotions PlayingEmotion { get; private set; }
    public Transform? AttachedCharacter { get; set; }

    public void PlayEmotion(CharacterEmotions emotion, Transform attachedCharacter)
    {
        if (IsPlayingEmotion)
        {
            Log.Error("Cant play new emotion while playing other emotion");
            return;
        }
        (IsPlayingEmotion, PlayingEmotion, AttachedCharacter) = (true, emotion, attachedCharacter);
        // The lookup throws for an emotion without a config, such as None, so callers must filter
        // that out first.
        var config = EmotionConfigDictionary[emotion];
        // Joy started at second 10 lasts until 12.2.
        _end = Time.Seconds + config.duration;
        config.emotionObject.Active = true;
    }

    public void StopEmotion()
    {
        if (!IsPlayingEmotion) return;
        // Clears the state before the despawn, so that a later call from OnDisabled finds nothing
        // left to hide.
        Hide();
        if (Scenes.The<PoolManager>()?.Pools.GetValueOrDefault(EMOTION_POOL_NAME) is { } pool) pool.Despawn(Owner);
    }

    // Runs after all figures have moved.
    protected override void OnLateFrame()
    {
        if (Time.Seconds > _end || AttachedCharacter is { Owner.ActiveInScene: false }) StopEmotion();
        else if (AttachedCharacter != null)
        {
            Owner.Transform.WorldPosition = AttachedCharacter.WorldPosition;
            Owner.Transform.WorldDepth = AttachedCharacter.WorldDepth - 0.001f;
        }
    }

    protected override void OnDisabled() => Hide(); // needed if the pool takes the object back before the emotion has ended

    private void Hide()
    {
        // After a reset PlayingEmotion is None, which has no config, so a second call would throw
        // at the lookup.
        if (!IsPlayingEmotion) return;
        EmotionConfigDictionary[PlayingEmotion].emotionObject.Active = false;
        (IsPlayingEmotion, PlayingEmotion, AttachedCharacter) = (false, CharacterEmotions.None, null);
    }

    internal static SceneObject Compose()
    {
        // The array is needed because configs is read twice: a lazy query would compose new
        // bubbles for Children, and the controller would switch others that aren't in the scene
        // object.
        var configs = _lengths.Select(static l =>
            new CharacterEmotionConfig(l.Emotion, l.Seconds, EmotionBubble.Compose(l.Emotion.ToString()).Hidden())).ToArray();
        return new SceneObject("Emotion")
        {
            Components = { new CharacterEmotionController { EmotionConfigs = configs } },
            Children = { configs.Select(static c => c.emotionObject) },
        };
    }
}
