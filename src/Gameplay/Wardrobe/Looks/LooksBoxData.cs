namespace Fernhallow;

/// <summary>Box of the style store. It contains a hair colour, a hair style or an accessory for the head.</summary>
public sealed class LooksBoxData : StoreBoxData
{
    public IReadOnlyList<AvatarHairStyleData> HairStyles { get; init; } = [];
    public IReadOnlyList<AvatarHairColorData> HairColors { get; init; } = [];
    public IReadOnlyList<StoreClotheItemData> Accesories { get; init; } = [];
    public IReadOnlyList<LookBoxItemRatios> ItemRatios { get; init; } = [];

    public bool UseIndividualLooksRarity { get; init; }

    internal override bool HoldsNothingNew
    {
        get
        {
            var looks = LooksInventoryController.Instance;
            return (!Gives(LooksBoxItem.HairStyle) || HairStyles.All(s => Weigh(s.Rarity) <= 0 || looks.IsHairStyleInInventory(s.ID)))
                && (!Gives(LooksBoxItem.HairColor) || HairColors.All(c => Weigh(c.Rarity) <= 0 || looks.IsHairColorInInventory(c.ID)))
                && Accesories.All(a => Weigh(a.Rarity) <= 0 || ClothesInventoryController.Instance.Has(a.ClothesID));
        }
    }

    public List<AvatarHairStyleData> GetRandomHairStyleFromPool(int maxItems, IReadOnlyCollection<string>? excludedItems) =>
        DropTable.Draw(HairStyles, maxItems, s => Weigh(s.Rarity), excludedItems);

    public List<AvatarHairColorData> GetRandomHairColorFromPool(int maxItems, IReadOnlyCollection<string>? excludedItems) =>
        DropTable.Draw(HairColors, maxItems, c => Weigh(c.Rarity), excludedItems);

    public List<StoreClotheItemData> GetRandomAccesory(int maxItems, IReadOnlyCollection<string>? excludedItems) =>
        DropTable.Draw(Accesories, maxItems, a => Weigh(a.Rarity), excludedItems);

    /// <summary>
    /// Returns a random kind of item. Hair colours are left out when the player owns all of them. For hair styles this isn't necessary: if
    /// none is left, the box gives an accessory instead.
    /// </summary>
    public LooksBoxItem GetItemTypeToGive()
    {
        var hasAllColors = LooksStoreController.Instance.IsHairColorAvailable([.. HairColors.Select(static c => c.ID)]);
        var kinds = ItemRatios.Where(r => r.ItemType != LooksBoxItem.HairColor || !hasAllColors);
        return DropTable.Draw(kinds, 1, static r => r.Probability) is [var drawn] ? drawn.ItemType : LooksBoxItem.Accesory;
    }

    private bool Gives(LooksBoxItem kind) => ItemRatios.Any(r => r.ItemType == kind && r.Probability > 0);

    private double Weigh(ItemRarity rarity) => Weigh(rarity, UseIndividualLooksRarity);
}
