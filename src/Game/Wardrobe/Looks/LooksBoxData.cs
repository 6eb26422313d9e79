namespace Fernhallow.Wardrobe;

/// <summary>A box that gives a hair colour, a hair style or something for the head.</summary>
public sealed class LooksBoxData : DataAsset, IStoreBox
{
    public required string Id { get; init; }
    public int Price { get; init; }
    public CurrencyType CurrencyType { get; init; }
    public string IconName { get; init; } = "";
    public Rarity Rarity { get; init; }
    public IReadOnlyList<AvatarHairStyleData> HairStyles { get; init; } = [];
    public IReadOnlyList<AvatarHairColorData> HairColors { get; init; } = [];
    public IReadOnlyList<StoreClotheItemData> Accesories { get; init; } = [];
    public IReadOnlyList<LooksInPoolRarities> Rarities { get; init; } = [];
    public IReadOnlyList<LookBoxItemRatios> ItemRatios { get; init; } = [];

    /// <summary>Each thing weighs what its own rarity says, not what the box says.</summary>
    public bool UseIndividualLooksRarity { get; init; }
    public LooksTimingConfig ClothesTimingConfig { get; init; } = new();

    public OfferTiming Timing => ClothesTimingConfig;
    public Picture? Icon => Pictures.Find(IconName);

    public List<AvatarHairStyleData> GetRandomHairStyleFromPool(int maxItems, IReadOnlyCollection<string>? excludedItems) =>
        DropTable.Draw(HairStyles, maxItems, s => Weigh(s.Rarity), excludedItems);

    public List<AvatarHairColorData> GetRandomHairColorFromPool(int maxItems, IReadOnlyCollection<string>? excludedItems) =>
        DropTable.Draw(HairColors, maxItems, c => Weigh(c.Rarity), excludedItems);

    public List<StoreClotheItemData> GetRandomAccesory(int maxItems, IReadOnlyCollection<string>? excludedItems) =>
        DropTable.Draw(Accesories, maxItems, a => Weigh(a.Rarity), excludedItems);

    public float GetRarityProbability(Rarity rarity) => PoolRarity.Of(Rarities, rarity);

    /// <summary>Only kinds of which the player doesn't have everything yet take part; there is always something for the head.</summary>
    public LooksBoxItem GetItemTypeToGive()
    {
        var inventory = LooksInventoryController.Instance;
        var left = ItemRatios.Where(r => r.ItemType switch
        {
            LooksBoxItem.HairColor => HairColors.Any(c => !inventory.IsHairColorInInventory(c.ID)),
            LooksBoxItem.HairStyle => HairStyles.Any(s => !inventory.IsHairStyleInInventory(s.ID)),
            _ => true,
        });
        return DropTable.Draw(left, 1, static r => r.Probability) is [var drawn] ? drawn.ItemType : LooksBoxItem.Accesory;
    }

    private double Weigh(ItemRarity rarity) => UseIndividualLooksRarity ? rarity.Probability : GetRarityProbability(rarity.RarityType);
}
