namespace Fernhallow;

/// <summary>List of all clothes in the game, and of those that every player has from the start.</summary>
public sealed class ClothesInventoryDatabase(IReadOnlyList<StoreClotheItemData> available, IReadOnlyList<DefaultClothesData> defaults)
    : DataAsset
{
    internal const string Path = "ClothesInventoryDatabase";

    private readonly Dictionary<string,
        StoreClotheItemData> _byId = available.ToDictionary(static c => c.ClothesID, StringComparer.Ordinal);

    public IReadOnlyList<StoreClotheItemData> AvailableClothes => available;
    public IReadOnlyList<DefaultClothesData> DefaultClothes => defaults;

    public StoreClotheItemData? GetClothesDataByID(string id) => _byId.GetValueOrDefault(id);

    public IEnumerable<StoreClotheItemData> GetAllClothesByType(ClothesCategoryType category) =>
        available.Where(c => c.ClothesCategory == category);
}

/// <param name="Amount">Number of copies; −1 means unlimited.</param>
public sealed record DefaultClothesData(StoreClotheItemData Clothes, int Amount);
