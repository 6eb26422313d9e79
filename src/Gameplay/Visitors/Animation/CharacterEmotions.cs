namespace Fernhallow;

/// <summary>Emotions that are shown as a sprite over a figure's head.</summary>
public enum CharacterEmotions
{
    None = 0,
    Joy = 1,
    Star = 2,
    Sad = 3,
    Impact = 4,
    Flowers = 5,
}
