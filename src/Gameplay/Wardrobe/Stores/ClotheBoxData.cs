namespace Fernhallow;

/// <summary>Box of the clothes store. It contains clothes.</summary>
public sealed class ClotheBoxData : StoreBoxData
{
    public IReadOnlyList<StoreClotheItemData> Clothes { get; init; } = [];
    public bool UseIndividualClothesRarity { get; init; }

    /// <summary>Clothes that the box gives during the tutorial.</summary>
    public IReadOnlyList<StoreClotheItemData> TutorialClothes { get; init; } = [];

    internal override bool HoldsNothingNew =>
        Clothes.All(c => Weigh(c.Rarity, UseIndividualClothesRarity) <= 0 || ClothesInventoryController.Instance.Has(c.ClothesID));

    public List<StoreClotheItemData> GetRandomClothesFromPool(int maxItems, IReadOnlyCollection<string>? excludedItems) =>
        DropTable.Draw(Clothes, maxItems, c => Weigh(c.Rarity, UseIndividualClothesRarity), excludedItems);
}
