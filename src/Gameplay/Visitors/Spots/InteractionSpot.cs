namespace Fernhallow;

/// <summary>Place at a building where a neighbour works or rests.</summary>
public sealed class InteractionSpot : Component
{
    private Vector2? _right;

    /// <summary>Id of the activity at this spot, from <see cref="InteractionActions"/>.</summary>
    [InteractionAction]
    public string action { get; init; } = "";

    /// <summary>Text that is added to the name of the building's animation clip.</summary>
    public string AnimationIndex { get; init; } = "";

    public Vector2 SpotPosition => Owner.Transform.WorldPosition;

    /// <summary>Alternative position at the left front of the house. Null if neighbours sit inside the building.</summary>
    public Vector2? LeftPosition { get; init; }

    /// <summary>All positions in the village where a neighbour may stand when it uses this spot.</summary>
    internal IEnumerable<Vector2> Places => LeftPosition is { } left
        ? new[] { _right ?? Owner.Position, left }.Select(Owner.Parent!.Transform.ToWorld) : [SpotPosition];

    /// <summary>Whether the spot is at its left position now.</summary>
    public bool IsLeft { get; private set; }

    /// <summary>
    /// Moves the spot to the side of the house where a neighbour is visible. The left side is used only if a neighbour would be covered or
    /// crowded at the right side.
    /// </summary>
    internal void ComeIntoSight()
    {
        if (LeftPosition is not { } left) return;
        var right = _right ??= Owner.Position;
        IsLeft = IsHidden(right) && !IsHidden(left);
        Owner.Position = IsLeft ? left : right;
    }

    private bool IsHidden(Vector2 place)
    {
        var feet = Owner.Parent!.Transform.ToWorld(place);
        return StandingPlaces.IsHidden(feet) || StandingPlaces.IsCrowded(feet, this);
    }
}
