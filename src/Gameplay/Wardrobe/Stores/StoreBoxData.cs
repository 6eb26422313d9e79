namespace Fernhallow;

/// <summary>Box that a store sells. Its content is random.</summary>
public abstract class StoreBoxData : DataAsset
{
    public required string Id { get; init; }
    public int Price { get; init; }
    public CurrencyType CurrencyType { get; init; }
    public string IconName { get; init; } = "";
    public Rarity Rarity { get; init; }
    public IReadOnlyList<PoolRarity> Rarities { get; init; } = [];

    /// <summary>Whether the box is free during the tutorial of the clothes store.</summary>
    public bool IsTutorialized { get; init; }

    /// <summary>How often the box can be opened, and how long the following cooldowns are.</summary>
    public OfferTiming ClothesTimingConfig { get; init; } = new ClothesTimingConfig();

    public Sprite? Icon => Sprites.Find(IconName);

    /// <summary>Whether the player already owns everything that the box can give.</summary>
    internal abstract bool HoldsNothingNew { get; }

    /// <summary>
    /// Returns the end of a cooldown that begins now. Its length depends on the number of earlier cooldowns, which is counted in the saved
    /// state.
    /// </summary>
    internal DateTime NextEnd(BoxSaveData record) => ClothesTimingConfig.NextCooldownEnd(
        NTimeManager.CurrentTime, record.totalClaimedTimes, ref record.dailyClaimedTimes, record.timerEndDateTime);

    public float GetRarityProbability(Rarity rarity) => PoolRarity.Of(Rarities, rarity);

    /// <param name="byItself">Whether the default weight of the rarity is used, and not the weight that the box sets for it.</param>
    protected double Weigh(ItemRarity rarity, bool byItself) =>
        byItself ? rarity.Probability : GetRarityProbability(rarity.RarityType);
}
