namespace Fernhallow;

/// <summary>Settings of the clothes store: all clothes that it can offer, and the times of their renewal.</summary>
public sealed class ClotheStoreData : DataAsset
{
    public required string Id { get; init; }
    public int RefreshPrice { get; init; }
    public CurrencyType RefreshCurrencyType { get; init; }
    public IReadOnlyList<StoreClotheItemData> AllClothes { get; init; } = [];
    public ClothesTimingConfig ClothesTimingConfig { get; init; } = new();
    public IReadOnlyList<StoreClotheItemData> DefaultStoreClothes { get; init; } = [];

    /// <summary>Selects random clothes of the lowest rarity, which cost coins. So every player can afford some of the offers.</summary>
    internal List<StoreClotheItemData> GetClothesForSmallPurses(int maxItems, IReadOnlyCollection<string>? excludedItems) => DropTable.Draw(
        AllClothes.Where(static c => c.Rarity.RarityType == Rarity.Common), maxItems, static c => c.Rarity.Probability, excludedItems);

    public List<StoreClotheItemData> GetRandomClothesFromPool(int maxItems, IReadOnlyCollection<string>? excludedItems) =>
        DropTable.Draw(AllClothes, maxItems, static c => c.Rarity.Probability, excludedItems);
}
