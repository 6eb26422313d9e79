namespace Fernhallow;

/// <summary>Place at a building where a neighbour works or rests.</summary>
public sealed class InteractionSpot : Component
{
    /// <summary>
    /// Penalty for a position where another neighbour, a building or a rock is. It is greater than the weight of the whole figure.
    /// </summary>
    private const float TakenPenalty = 20;

    /// <summary>
    /// Penalties for the right side, the left side, the front corner and the street. Because of them, a neighbour works at the left side
    /// only if it is clearly better visible there, and leaves the walls only if both sides hide a part of its face.
    /// </summary>
    private static readonly float[] _penalties = [0, 1, 2.5f, 4];

    /// <summary>Points of a working figure, relative to its feet. The face counts most, and the legs count least.</summary>
    private static readonly (Vector2 Point, float Weight)[] _figure =
    [
        .. from y in (float[])[0.34f, 0.43f, 0.52f] from x in (float[])[-0.1f, 0, 0.1f] select (new Vector2(x, y), 1f),
        .. from x in (float[])[-0.1f, 0, 0.1f] select (new Vector2(x, 0.2f), 0.4f),
        .. from x in (float[])[-0.05f, 0.05f] select (new Vector2(x, 0.07f), 0.1f),
    ];

    private Vector2[]? _positions;

    /// <summary>Id of the activity at this spot, from <see cref="InteractionActions"/>.</summary>
    [InteractionAction]
    public string action { get; init; } = "";

    /// <summary>Text that is added to the name of the building's animation clip.</summary>
    public string AnimationIndex { get; init; } = "";

    public Vector2 SpotPosition => Owner.Transform.WorldPosition;

    /// <summary>
    /// Positions at the left side, at the front corner and in the street before it, relative to the house. Empty if neighbours sit inside
    /// the building.
    /// </summary>
    public IReadOnlyList<Vector2> Alternatives { get; init; } = [];

    /// <summary>All positions in the village where a neighbour may stand when it uses this spot.</summary>
    internal IEnumerable<Vector2> Places => Positions.Select(Owner.Parent!.Transform.ToWorld);

    /// <summary>Whether the spot is at the left side of the house now.</summary>
    public bool IsLeft { get; private set; }

    /// <summary>The original position and the <see cref="Alternatives"/>, relative to the house.</summary>
    private Vector2[] Positions => _positions ??= [Owner.Position, .. Alternatives];

    /// <summary>
    /// Moves the spot to the position at the house where most of a neighbour is visible. The right side is preferred, then the left one.
    /// </summary>
    /// <returns>Whether the position has changed.</returns>
    internal bool ComeIntoSight()
    {
        if (Alternatives.Count == 0) return false;
        var (house, before) = (Owner.Parent!.Transform, Owner.Position);
        var occlusion = StandingPlaces.FindHousesBefore(house);
        var best = Positions.Index().MinBy(p => _penalties[p.Index] + CountHidden(p.Item, isBeforeWall: p.Index < 2)).Index;
        IsLeft = best == 1;
        Owner.Position = Positions[best];
        return Owner.Position != before;

        float CountHidden(Vector2 position, bool isBeforeWall)
        {
            var feet = house.ToWorld(position);
            var depth = MathF.Min(feet.Y, house.WorldDepth);
            var hidden = _figure.Sum(part => occlusion.IsHidden(feet + part.Point, depth) ? part.Weight : 0);
            var isTaken = StandingPlaces.IsCrowded(feet, this) || (!isBeforeWall && StandingPlaces.IsOccupied(feet));
            return hidden + (isTaken ? TakenPenalty : 0);
        }
    }
}
