namespace Fernhallow;

/// <summary>Kind of goods that a workshop makes, such as wood or honey.</summary>
public sealed class BuildingResourceData : DataAsset
{
    public required string Id { get; init; }

    /// <summary>Name of the drawing for the icon.</summary>
    public required string Drawing { get; init; }

    public Sprite? Icon => Sprites.Find(Drawing) ?? Sprites.Find("icon-store");

    public required ResourceUpgradeData UpgradeData { get; init; }

    public required string ResourceNameKey { get; init; }
}

/// <summary>Sale price of a kind of goods on each level, and the price of the upgrades.</summary>
public sealed class ResourceUpgradeData : DataAsset
{
    public int BaseSellCost { get; init; }
    public int BaseUpgradeCost { get; init; }
    public int MaxLevel { get; init; }
    public float SellCostMultiplier { get; init; } = 1;
    public float UpgradeCostMultiplier { get; init; } = 1;
    public CurrencyType CurrencyNeeded { get; init; } = CurrencyType.Coins;
    public bool IsFreeOnTutorial { get; init; }

    public int GetSellCost(int level) => Grow(BaseSellCost, SellCostMultiplier, level);

    /// <summary>Returns the price of the upgrade from a level to the next one.</summary>
    public int GetSellUpgradeCost(int level) => Grow(BaseUpgradeCost, UpgradeCostMultiplier, level);

    // The float factor must be widened to double before the power is taken. Otherwise some prices would change by a coin.
    private static int Grow(int start, float factor, int level) =>
        (int)Math.Clamp(start * Math.Pow(factor, level - 1), int.MinValue, int.MaxValue);
}
