namespace Fernhallow;

/// <summary>A box that a store sells, with something unknown in it.</summary>
public abstract class StoreBoxData : DataAsset
{
    public required string Id { get; init; }
    public int Price { get; init; }
    public CurrencyType CurrencyType { get; init; }
    public string IconName { get; init; } = "";
    public Rarity Rarity { get; init; }
    public IReadOnlyList<PoolRarity> Rarities { get; init; } = [];

    /// <summary>The one of its store that is free while the player is shown how boxes work.</summary>
    public bool IsTutorialized { get; init; }

    /// <summary>How often it can be claimed, and how long it rests then.</summary>
    public OfferTiming ClothesTimingConfig { get; init; } = new ClothesTimingConfig();

    public Sprite? Icon => Sprites.Find(IconName);

    /// <summary>Whatever it may give, the player has it.</summary>
    internal abstract bool HoldsNothingNew { get; }

    /// <summary>When the rest that begins now is over. The record counts it.</summary>
    internal DateTime NextEnd(BoxSaveData record) => ClothesTimingConfig.NextCooldownEnd(
        NTimeManager.CurrentTime, record.totalClaimedTimes, ref record.dailyClaimedTimes, record.timerEndDateTime);

    public float GetRarityProbability(Rarity rarity) => PoolRarity.Of(Rarities, rarity);

    /// <param name="byItself">A thing weighs what its own rarity says, not what the box says.</param>
    protected double Weigh(ItemRarity rarity, bool byItself) =>
        byItself ? rarity.Probability : GetRarityProbability(rarity.RarityType);
}
