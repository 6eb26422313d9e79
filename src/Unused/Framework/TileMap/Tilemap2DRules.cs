namespace Fernhallow;

/// <summary>
/// Condition that a neighbouring tile has certain content. It is met if one of the tiles in the given directions has all of this content.
/// </summary>
public readonly record struct Tile2DContentNeightbor(Tile2D_Direction neighborDirection, Tile2DContent neighborContent);

/// <summary>
/// Condition that is met if a new object would cross an object that is already on the tile. The directions show to which neighbouring tiles
/// the two objects continue. An empty direction stands for all directions.
/// </summary>
public readonly record struct Tile2DConnectionCollision(
    Tile2D_Direction myTileDirection, Tile2D_Direction otherTileDirection, Tile2DContent otherTileContent);

/// <summary>Rule that says where one kind of content can be placed.</summary>
public sealed class Tilemap2DContentRule
{
    public Tile2DContent content { get; init; }

    /// <summary>Content that must not be on the tile.</summary>
    public Tile2DContent collisionMask { get; init; }

    /// <summary>Kinds of content of which the tile needs at least one. If this is empty, the tile needs no content.</summary>
    public Tile2DContent contentRequired { get; init; }

    /// <summary>Conditions of which at least one has to be met, if there are any.</summary>
    public Tile2DContentNeightbor[] neededNeighbors { get; init; } = [];

    /// <summary>Conditions of which none may be met.</summary>
    public Tile2DContentNeightbor[] collidingNeightbors { get; init; } = [];
    public Tile2DConnectionCollision[] connectionCollitions { get; init; } = [];
}

/// <summary>The placing rules of a <see cref="Tilemap2D"/>.</summary>
public sealed class Tilemap2DRules : DataAsset
{
    public Tilemap2DContentRule[] rules { get; init; } = [];

    public Tilemap2DContentRule? GetContentRules(Tile2DContent content) => Array.Find(rules, rule => rule.content == content);
}
