namespace Fernhallow;

/// <summary>What a workshop makes, such as wood or honey.</summary>
public sealed class BuildingResourceData : DataAsset
{
    public required string Id { get; init; }

    /// <summary>Name of its drawing.</summary>
    public required string Drawing { get; init; }

    public Sprite? Icon => Sprites.Find(Drawing) ?? Sprites.Find("icon-store");

    public required ResourceUpgradeData UpgradeData { get; init; }

    public required string ResourceNameKey { get; init; }
}

/// <summary>What one piece of a resource brings, and what its next level costs.</summary>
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

    /// <summary>From this level to the next.</summary>
    public int GetSellUpgradeCost(int level) => Grow(BaseUpgradeCost, UpgradeCostMultiplier, level);

    // The factor is a single number that is widened first: prices are what they always were, to the coin.
    private static int Grow(int start, float factor, int level) =>
        (int)Math.Clamp(start * Math.Pow(factor, level - 1), int.MinValue, int.MaxValue);
}
