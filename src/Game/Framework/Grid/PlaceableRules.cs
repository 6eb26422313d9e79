namespace Fernhallow.Framework;

[Flags]
public enum PlaceableDirection
{
    Down = 1,
    Left = 2,
    Up = 4,
    Right = 8,
}

/// <summary>The names of the content bits.</summary>
public static class PlaceableContents
{
    public const int Ground = 1;
    public const int Building = 2;

    /// <summary>Where a building may stand.</summary>
    public const int Plot = 4;

    /// <summary>Visitors and the avatar.</summary>
    public const int Visitor = 8;
    public const int GroundReward = 32;
    public const int Walking = 256;
}

/// <summary>Where one content may go.</summary>
/// <param name="contentMask">The exact value that is asked for.</param>
/// <param name="collisionMask">Nothing of this may be on the cell.</param>
/// <param name="contentRequired">At least one bit of this must be there; 0 for no wish.</param>
public sealed record PlaceableContentRules(int contentMask, int collisionMask, int contentRequired);

/// <summary>The placing rules of the village.</summary>
public sealed class PlaceableRules(params PlaceableContentRules[] rules) : DataAsset
{
    public IReadOnlyList<PlaceableContentRules> AllRules { get; } = rules;

    /// <summary>What the village needs: rewards lie everywhere, so nothing may collide with them.</summary>
    public static PlaceableRules Village { get; } = new(
        new PlaceableContentRules(PlaceableContents.Building, PlaceableContents.Building, PlaceableContents.Plot),
        new PlaceableContentRules(PlaceableContents.Visitor, PlaceableContents.Building | PlaceableContents.Visitor, PlaceableContents.Ground),
        new PlaceableContentRules(PlaceableContents.GroundReward, PlaceableContents.Building | PlaceableContents.GroundReward, PlaceableContents.Ground),
        new PlaceableContentRules(PlaceableContents.Walking, PlaceableContents.Building, PlaceableContents.Ground));

    public PlaceableContentRules? GetContentRules(int contentMask)
    {
        foreach (var rule in AllRules)
        {
            if (rule.contentMask == contentMask) return rule;
        }
        return null;
    }
}
