namespace Fernhallow;

/// <summary>Lets the clips of the figure beside it show emotions.</summary>
public sealed class CharacterEmotionActivator : Component
{
    /// <summary>For authors: the part of the figure that feels it. The picture hangs over the head all the same.</summary>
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
