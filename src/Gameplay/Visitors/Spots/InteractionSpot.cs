namespace Fernhallow;

/// <summary>A place at a building where a visitor works or rests.</summary>
public sealed class InteractionSpot : Component
{
    private Vector2? _right;

    /// <summary>What is done here, as <see cref="InteractionActions"/> lists it.</summary>
    [InteractionAction]
    public string action { get; init; } = "";

    /// <summary>Added to the name of the building's animation.</summary>
    public string AnimationIndex { get; init; } = "";

    public Vector2 SpotPosition => Owner.Transform.WorldPosition;

    /// <summary>The same place at the left front of the house; none where people sit in a building.</summary>
    public Vector2? LeftPosition { get; init; }

    /// <summary>Wherever somebody may stand here, sooner or later.</summary>
    internal IEnumerable<Vector2> Places => LeftPosition is { } left
        ? new[] { _right ?? Owner.Position, left }.Select(Owner.Parent!.Transform.ToWorld) : [SpotPosition];

    /// <summary>It is at the left front now.</summary>
    public bool IsLeft { get; private set; }

    /// <summary>Goes to the front that is in sight: the right one, unless only there something or somebody is in the way.</summary>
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
