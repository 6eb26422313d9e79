namespace Fernhallow.Visitors;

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

    /// <summary>It is at the left front now.</summary>
    public bool IsLeft { get; private set; }

    /// <summary>Goes to the front that is in sight: the right one, unless only there another house is in the way.</summary>
    internal void ComeIntoSight(BuildingObject house)
    {
        if (LeftPosition is not { } left) return;
        _right ??= Owner.Position;
        var (at, size) = (house.CurrentCoord, house.CurrentSize);
        IsLeft = IsBuiltOn(Enumerable.Range(0, size.x).Select(x => at + new Vector3Int(x, -1)))
            && !IsBuiltOn(Enumerable.Range(0, size.y).Select(y => at + new Vector3Int(-1, y)));
        Owner.Position = IsLeft ? left : _right.Value;
    }

    private static bool IsBuiltOn(IEnumerable<Vector3Int> cells) => cells.Any(static cell =>
        GridController.Instance.MyTilemap.TryGetValue(cell, out var tile) && (tile.Content & PlaceableContents.Building) != 0);
}
