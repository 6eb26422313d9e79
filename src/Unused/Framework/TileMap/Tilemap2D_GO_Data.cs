namespace Fernhallow;

/// <summary>Which way an object of the tile map faces; turning to the right goes through them in this order.</summary>
public enum Tilemap2D_GO_Direction
{
    FrontRight,
    FrontLeft,
    BackLeft,
    BackRight,
}

/// <summary>What all objects of one kind on the tile map have in common.</summary>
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

    /// <summary>Cells that it covers, facing to the front left.</summary>
    public Vector2Int GridSize { get; set; } = new(1, 1);

    /// <summary>Each kind names the pool from which it comes.</summary>
    public virtual string MyPoolKey { get; set; } = "";

    public IReadOnlyList<Tilemap2D_GO_Direction> AllPossibleDirections => FrontAndBackDirections;

    public IReadOnlyList<Tilemap2D_GO_Direction> OnlyFrontDirections => FrontDirections;

    public IReadOnlyList<Tilemap2D_GO_Direction> OnlyOneDirection => FrontRightDirection;

    /// <summary>From the centre of the first cell to the point by which the whole footprint is sorted.</summary>
    public Vector2 GetSortingPivotOffset(Vector2Int size, Tile2DContent targetTileContent) => SortingPivots.Of(size);

    public override bool ValidateAsset() => ID.Length > 0 && MyPoolKey.Length > 0;
}
