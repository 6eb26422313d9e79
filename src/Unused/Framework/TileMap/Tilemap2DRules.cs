namespace Fernhallow;

/// <summary>Holds when a neighbour on one of the sides has all of the content.</summary>
public readonly record struct Tile2DContentNeightbor(Tile2D_Direction neighborDirection, Tile2DContent neighborContent);

/// <summary>Two things that would go on across each other. An empty direction means any.</summary>
public readonly record struct Tile2DConnectionCollision(
    Tile2D_Direction myTileDirection, Tile2D_Direction otherTileDirection, Tile2DContent otherTileContent);

/// <summary>Where one content may go.</summary>
public sealed class Tilemap2DContentRule
{
    public Tile2DContent content { get; init; }

    /// <summary>None of this may lie there.</summary>
    public Tile2DContent collisionMask { get; init; }

    /// <summary>Some of this has to lie there, if anything is named.</summary>
    public Tile2DContent contentRequired { get; init; }

    /// <summary>One of these has to hold, if there are any.</summary>
    public Tile2DContentNeightbor[] neededNeighbors { get; init; } = [];

    /// <summary>None of these may hold.</summary>
    public Tile2DContentNeightbor[] collidingNeightbors { get; init; } = [];
    public Tile2DConnectionCollision[] connectionCollitions { get; init; } = [];
}

/// <summary>The placing rules of a <see cref="Tilemap2D"/>.</summary>
public sealed class Tilemap2DRules : DataAsset
{
    public Tilemap2DContentRule[] rules { get; init; } = [];

    public Tilemap2DContentRule? GetContentRules(Tile2DContent content) => Array.Find(rules, rule => rule.content == content);
}
