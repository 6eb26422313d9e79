namespace Fernhallow;

/// <summary>Directions on the grid. Values can be combined.</summary>
[Flags]
public enum PlaceableDirection
{
    Down = 1,
    Left = 2,
    Up = 4,
    Right = 8,
}

/// <summary>Content of the neighbouring cell in one direction.</summary>
public readonly record struct PlaceableContentNeighbor(PlaceableDirection directionNeighbor, int contentNeighbor);

/// <summary>Connections that two neighbouring cells can't have at the same time.</summary>
public readonly record struct PlaceableConnectionCollision(
    PlaceableDirection myConnectionDirection, PlaceableDirection otherConnectionDirection, int otherContent);

/// <summary>Rules for the cells on which one kind of content can be placed.</summary>
/// <param name="contentMask">The content to which the rules apply. It must match exactly.</param>
/// <param name="collisionMask">Contents that must not be on the cell.</param>
/// <param name="contentRequired">Contents of which the cell must have at least one; 0 for no condition.</param>
public sealed record PlaceableContentRules(int contentMask, int collisionMask, int contentRequired)
{
    /// <summary>Name of the rule for readers of the table.</summary>
    public string tile { get; init; } = "Rules for Furniture";

    // Conditions for the neighbouring cells. They can be declared, but the game doesn't check them yet.
    public IReadOnlyList<PlaceableContentNeighbor> neededNeighbors { get; init; } = [];
    public IReadOnlyList<PlaceableContentNeighbor> collidingNeighbors { get; init; } = [];
    public IReadOnlyList<PlaceableConnectionCollision> connectionCollitions { get; init; } = [];
}

/// <summary>A table of rules for placing content on the grid.</summary>
public sealed class PlaceableRules(params PlaceableContentRules[] rules) : DataAsset
{
    public IReadOnlyList<PlaceableContentRules> AllRules { get; } = rules;

    /// <summary>The rules of the village. Rewards can be on any cell, so they don't prevent the placing of other content.</summary>
    public static PlaceableRules Village { get; } = new(
        new PlaceableContentRules(PlaceableContents.Building, PlaceableContents.Building, PlaceableContents.Plot) { tile = "Buildings" },
        new PlaceableContentRules(PlaceableContents.Visitor,
            PlaceableContents.Building | PlaceableContents.Visitor, PlaceableContents.Ground)
        { tile = "Visitors" },
        new PlaceableContentRules(PlaceableContents.GroundReward,
            PlaceableContents.Building | PlaceableContents.GroundReward, PlaceableContents.Ground)
        { tile = "Rewards" },
        new PlaceableContentRules(PlaceableContents.Walking, PlaceableContents.Building, PlaceableContents.Ground) { tile = "Walking" });

    /// <summary>Returns the first rule for exactly this content, or null.</summary>
    public PlaceableContentRules? GetContentRules(int contentMask)
    {
        foreach (var rule in AllRules)
        {
            if (rule.contentMask == contentMask) return rule;
        }
        return null;
    }
}
