namespace Fernhallow.Visitors;

/// <summary>A place at a building where a visitor stands.</summary>
public sealed class InteractionSpot : Component
{
    /// <summary>Added to the name of the building's animation.</summary>
    public string AnimationIndex { get; init; } = "";

    public Vector2 SpotPosition => Owner.Transform.WorldPosition;
}
