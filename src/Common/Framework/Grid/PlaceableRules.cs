namespace Fernhallow;

/// <summary>Directions on the grid. Several can be put together.</summary>
[Flags]
public enum PlaceableDirection
{
    Down = 1,
    Left = 2,
    Up = 4,
    Right = 8,
}

/// <summary>A content on the next cell in a direction.</summary>
public readonly record struct PlaceableContentNeighbor(PlaceableDirection directionNeighbor, int contentNeighbor);

/// <summary>Two connections that don't go together.</summary>
public readonly record struct PlaceableConnectionCollision(
    PlaceableDirection myConnectionDirection, PlaceableDirection otherConnectionDirection, int otherContent);

/// <summary>Where one content may go.</summary>
/// <param name="contentMask">The exact value that is asked for.</param>
/// <param name="collisionMask">Nothing of this may be on the cell.</param>
/// <param name="contentRequired">At least one bit of this must be there; 0 for no wish.</param>
public sealed record PlaceableContentRules(int contentMask, int collisionMask, int contentRequired)
{
    /// <summary>What the rule is about, for whoever reads the table.</summary>
    public string tile { get; init; } = "Rules for Furniture";

    // Wishes about the cells around. They can be written down, but no cell is refused for them yet.
    public IReadOnlyList<PlaceableContentNeighbor> neededNeighbors { get; init; } = [];
    public IReadOnlyList<PlaceableContentNeighbor> collidingNeighbors { get; init; } = [];
    public IReadOnlyList<PlaceableConnectionCollision> connectionCollitions { get; init; } = [];
}

/// <summary>A table of placing rules.</summary>
public sealed class PlaceableRules(params PlaceableContentRules[] rules) : DataAsset
{
    public IReadOnlyList<PlaceableContentRules> AllRules { get; } = rules;

    /// <summary>What the village needs: rewards lie everywhere, so nothing may collide with them.</summary>
    public static PlaceableRules Village { get; } = new(
        new PlaceableContentRules(PlaceableContents.Building, PlaceableContents.Building, PlaceableContents.Plot) { tile = "Buildings" },
        new PlaceableContentRules(PlaceableContents.Visitor,
            PlaceableContents.Building | PlaceableContents.Visitor, PlaceableContents.Ground)
        { tile = "Visitors" },
        new PlaceableContentRules(PlaceableContents.GroundReward,
            PlaceableContents.Building | PlaceableContents.GroundReward, PlaceableContents.Ground)
        { tile = "Rewards" },
        new PlaceableContentRules(PlaceableContents.Walking, PlaceableContents.Building, PlaceableContents.Ground) { tile = "Walking" });

    /// <summary>The first rule for exactly this content.</summary>
    public PlaceableContentRules? GetContentRules(int contentMask)
    {
        foreach (var rule in AllRules)
        {
            if (rule.contentMask == contentMask) return rule;
        }
        return null;
    }
}
