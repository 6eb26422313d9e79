namespace Fernhallow;

/// <summary>Animation clip with the emotion that is shown with it.</summary>
public readonly record struct AnimationData(string AnimationKey, CharacterEmotions Emotion = CharacterEmotions.None);
