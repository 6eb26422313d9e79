namespace Fernhallow.Visitors;

/// <summary>A place at a building where a visitor works or rests.</summary>
public sealed class InteractionSpot : Component
{
    /// <summary>What is done here, as <see cref="InteractionActions"/> lists it.</summary>
    [InteractionAction]
    public string action { get; init; } = "";

    /// <summary>Added to the name of the building's animation.</summary>
    public string AnimationIndex { get; init; } = "";

    public Vector2 SpotPosition => Owner.Transform.WorldPosition;
}
