namespace Fernhallow;

/// <summary>Direction in which an object on the tile map faces. An object that turns right goes through the values in this order.</summary>
public enum Tilemap2D_GO_Direction
{
    FrontRight,
    FrontLeft,
    BackLeft,
    BackRight,
}

/// <summary>Data that all objects of one kind on the tile map share.</summary>
public class Tilemap2D_GO_Data : AssetReference
{
    private static readonly Tilemap2D_GO_Direction[] FrontRightDirection = [Tilemap2D_GO_Direction.FrontRight];

    private static readonly Tilemap2D_GO_Direction[] FrontDirections = [
        Tilemap2D_GO_Direction.FrontRight, Tilemap2D_GO_Direction.FrontLeft];

    private static readonly Tilemap2D_GO_Direction[] FrontAndBackDirections =
        [Tilemap2D_GO_Direction.FrontRight, Tilemap2D_GO_Direction.FrontLeft,
            Tilemap2D_GO_Direction.BackLeft, Tilemap2D_GO_Direction.BackRight];

    public override string ID { get; set; } = "";

    public Tile2DContent tileContent { get; set; }

    /// <summary>Size in cells while the object faces front left.</summary>
    public Vector2Int GridSize { get; set; } = new(1, 1);

    /// <summary>Name of the pool that contains objects of this kind.</summary>
    public virtual string MyPoolKey { get; set; } = "";

    public IReadOnlyList<Tilemap2D_GO_Direction> AllPossibleDirections => FrontAndBackDirections;

    public IReadOnlyList<Tilemap2D_GO_Direction> OnlyFrontDirections => FrontDirections;

    public IReadOnlyList<Tilemap2D_GO_Direction> OnlyOneDirection => FrontRightDirection;

    /// <summary>Distance from the centre of the first cell to the point by which the whole object is sorted.</summary>
    public Vector2 GetSortingPivotOffset(Vector2Int size, Tile2DContent targetTileContent) => SortingPivots.Of(size);

    public override bool ValidateAsset() => ID.Length > 0 && MyPoolKey.Length > 0;
}
