namespace Fernhallow;

/// <summary>What a figure can feel so strongly that a picture pops up over its head.</summary>
public enum CharacterEmotions
{
    None = 0,
    Joy = 1,
    Star = 2,
    Sad = 3,
    Impact = 4,
    Flowers = 5,
}
