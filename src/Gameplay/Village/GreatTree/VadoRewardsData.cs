namespace Fernhallow;

/// <summary>Clothes that the great tree can give to the player.</summary>
public sealed class VadoRewardsData : DataAsset
{
    public IReadOnlyList<StoreClotheItemData> Clothes { get; init; } = StoreClothesController.Instance.ClotheStoreData.AllClothes;

    /// <summary>Returns different clothes at random. Rare clothes are less likely.</summary>
    public List<StoreClotheItemData> GetRandomClothesFromPool(int maxItems, IReadOnlyCollection<string>? excludedItems) =>
        DropTable.Draw(Clothes, maxItems, static c => c.Rarity.Probability, excludedItems);
}
