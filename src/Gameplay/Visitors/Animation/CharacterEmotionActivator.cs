namespace Fernhallow;

/// <summary>Shows an emotion when an animation clip of the <see cref="Figure"/> on the same object requests it.</summary>
public sealed class CharacterEmotionActivator : Component
{
    /// <summary>Part of the figure to which the emotion belongs. The value has no effect: emotions always appear over the head.</summary>
    public SceneObject? emotionSpawnPoint { get; init; }

    public void PlayEmotion(CharacterEmotions emotion)
    {
        if (emotion != CharacterEmotions.None) Owner.GetAbove<CharacterAnimatorController>()?.PlayEmotion(emotion);
    }

    protected override void OnStarted() => Owner.Get<Figure>()?.On("PlayEmotion", name =>
    {
        if (name.Length == 0) Owner.GetAbove<CharacterAnimatorController>()?.PlayOwnEmotion();
        else if (Enum.TryParse<CharacterEmotions>(name, out var emotion)) PlayEmotion(emotion);
    });
}
