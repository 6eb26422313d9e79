namespace Fernhallow;

/// <summary>A clip with the emotion that goes with it.</summary>
public readonly record struct AnimationData(string AnimationKey, CharacterEmotions Emotion = CharacterEmotions.None);
