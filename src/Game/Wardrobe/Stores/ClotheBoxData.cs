namespace Fernhallow.Wardrobe;

/// <summary>A box with something to wear in it.</summary>
public sealed class ClotheBoxData : DataAsset, IStoreBox
{
    public required string Id { get; init; }
    public int Price { get; init; }
    public CurrencyType CurrencyType { get; init; }
    public string IconName { get; init; } = "";
    public Rarity Rarity { get; init; }
    public IReadOnlyList<StoreClotheItemData> Clothes { get; init; } = [];
    public IReadOnlyList<ClothesInPoolRarities> Rarities { get; init; } = [];

    /// <summary>Each piece weighs what its own rarity says, not what the box says.</summary>
    public bool UseIndividualClothesRarity { get; init; }
    public ClothesTimingConfig ClothesTimingConfig { get; init; } = new();

    /// <summary>What it gives while the player is shown how boxes work.</summary>
    public IReadOnlyList<StoreClotheItemData> TutorialClothes { get; init; } = [];

    public Picture? Icon => Pictures.Find(IconName);
    public OfferTiming Timing => ClothesTimingConfig;

    public List<StoreClotheItemData> GetRandomClothesFromPool(int maxItems, IReadOnlyCollection<string>? excludedItems) => DropTable.Draw(
        Clothes, maxItems, c => UseIndividualClothesRarity ? c.Rarity.Probability : GetRarityProbability(c.Rarity.RarityType),
            excludedItems);

    public float GetRarityProbability(Rarity rarity) => PoolRarity.Of(Rarities, rarity);
}
