namespace Fernhallow;

/// <summary>The clothes that the great tree may give.</summary>
public sealed class VadoRewardsData : DataAsset
{
    public IReadOnlyList<StoreClotheItemData> Clothes { get; init; } = StoreClothesController.Instance.ClotheStoreData.AllClothes;

    /// <summary>Different ones, rare ones seldom.</summary>
    public List<StoreClotheItemData> GetRandomClothesFromPool(int maxItems, IReadOnlyCollection<string>? excludedItems) =>
        DropTable.Draw(Clothes, maxItems, static c => c.Rarity.Probability, excludedItems);
}
