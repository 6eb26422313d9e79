/*
 * Puts priced clothes in the trousers category, with a balance row found by ClothesID once and
 * kept.
 */
using Fernhallow.Village;
using Fernhallow.Visitors;

namespace Fernhallow.Wardrobe;

public sealed class StorePantItemData : PricedClotheItemData
{
    public override ClothesCategoryType ClothesCategory => ClothesCategoryType.Pants_Clothes1;

    protected override WardrobeDataDefinition myBalanceData => field ??= Balance.PantsData[ClothesID];
}
