namespace Fernhallow;

/// <summary>Shows authors which character an object of a scene stands for.</summary>
public sealed class NCharacter : Component
{
    public int characterId { get; init; }
    public string characterName { get; init; } = "";
    public Sprite? characterPortrait { get; init; }
}
