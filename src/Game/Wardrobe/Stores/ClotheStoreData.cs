/*
 * Holds the settings of the clothes store and draws random clothes for its offer.
 */
namespace Fernhallow.Wardrobe;

/// <summary>The clothes store: what may be on offer, and when it changes.</summary>
public sealed class ClotheStoreData : DataAsset
{
    public required string Id { get; init; }
    public int RefreshPrice { get; init; }
    public CurrencyType RefreshCurrencyType { get; init; }
    public IReadOnlyList<StoreClotheItemData> AllClothes { get; init; } = [];
    public ClothesTimingConfig ClothesTimingConfig { get; init; } = new();
    public IReadOnlyList<StoreClotheItemData> DefaultStoreClothes { get; init; } = [];

    /// <summary>
    /// Each piece is weighted by the probability of its own rarity; there is no table of the
    /// store's own that overrides it, as a box can have.
    /// </summary>
    public List<StoreClotheItemData> GetRandomClothesFromPool(int maxItems, IReadOnlyCollection<string>? excludedItems) =>
        DropTable.Draw(AllClothes, maxItems, static c => c.Rarity.Probability, excludedItems);
}
