namespace Fernhallow;

/// <summary>The clothes store: what may be on offer, and when it changes.</summary>
public sealed class ClotheStoreData : DataAsset
{
    public required string Id { get; init; }
    public int RefreshPrice { get; init; }
    public CurrencyType RefreshCurrencyType { get; init; }
    public IReadOnlyList<StoreClotheItemData> AllClothes { get; init; } = [];
    public ClothesTimingConfig ClothesTimingConfig { get; init; } = new();
    public IReadOnlyList<StoreClotheItemData> DefaultStoreClothes { get; init; } = [];

    /// <summary>Common pieces for coins, so that nobody looks at a stock of which nothing can be paid.</summary>
    internal List<StoreClotheItemData> GetClothesForSmallPurses(int maxItems, IReadOnlyCollection<string>? excludedItems) => DropTable.Draw(
        AllClothes.Where(static c => c.Rarity.RarityType == Rarity.Common), maxItems, static c => c.Rarity.Probability, excludedItems);

    public List<StoreClotheItemData> GetRandomClothesFromPool(int maxItems, IReadOnlyCollection<string>? excludedItems) =>
        DropTable.Draw(AllClothes, maxItems, static c => c.Rarity.Probability, excludedItems);
}
