/*
 * Holds what a looks box can give and draws from it by lot. GetItemTypeToGive picks a kind, and
 * the GetRandom methods draw pieces of one kind, weighted by rarity. They draw each entry of the
 * pool at most once, so fewer than maxItems come back, or none, when exclusions and zero weights
 * leave too few.
 */
namespace Fernhallow.Wardrobe;

/// <summary>A box that gives a hair colour, a hair style or something for the head.</summary>
public sealed class LooksBoxData : StoreBoxData
{
    public IReadOnlyList<AvatarHairStyleData> HairStyles { get; init; } = [];
    public IReadOnlyList<AvatarHairColorData> HairColors { get; init; } = [];
    public IReadOnlyList<StoreClotheItemData> Accesories { get; init; } = [];
    public IReadOnlyList<LookBoxItemRatios> ItemRatios { get; init; } = [];

    public bool UseIndividualLooksRarity { get; init; }

    /// <summary>
    /// Draw writes the weight onto the entries themselves, which other boxes may share; each draw
    /// sets it anew before using it.
    /// </summary>
    public List<AvatarHairStyleData> GetRandomHairStyleFromPool(int maxItems, IReadOnlyCollection<string>? excludedItems) =>
        DropTable.Draw(HairStyles, maxItems, s => Weigh(s.Rarity), excludedItems);

    public List<AvatarHairColorData> GetRandomHairColorFromPool(int maxItems, IReadOnlyCollection<string>? excludedItems) =>
        DropTable.Draw(HairColors, maxItems, c => Weigh(c.Rarity), excludedItems);

    public List<StoreClotheItemData> GetRandomAccesory(int maxItems, IReadOnlyCollection<string>? excludedItems) =>
        DropTable.Draw(Accesories, maxItems, a => Weigh(a.Rarity), excludedItems);

    /// <summary>Only kinds of which the player doesn't have everything yet take part; there is always something for the head.</summary>
    public LooksBoxItem GetItemTypeToGive()
    {
        var inventory = LooksInventoryController.Instance;
        // A kind stays while one piece is missing: with colours A and B in the box and only A
        // owned, hair colours take part. With both owned, or no colours in the box, they drop out.
        var left = ItemRatios.Where(r => r.ItemType switch
        {
            LooksBoxItem.HairColor => HairColors.Any(c => !inventory.IsHairColorInInventory(c.ID)),
            LooksBoxItem.HairStyle => HairStyles.Any(s => !inventory.IsHairStyleInInventory(s.ID)),
            _ => true,
        });
        // The remaining ratios share the whole chance: of 50, 30 and 20, without the 50, they
        // become 60% and 40%. If none is left or their weights add up to nothing, the draw is
        // empty and an accessory is given.
        return DropTable.Draw(left, 1, static r => r.Probability) is [var drawn] ? drawn.ItemType : LooksBoxItem.Accesory;
    }

    private double Weigh(ItemRarity rarity) => Weigh(rarity, UseIndividualLooksRarity);
}
