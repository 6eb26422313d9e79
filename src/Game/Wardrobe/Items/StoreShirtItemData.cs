/*
 * Puts priced clothes in the shirt category, with a balance row found by ClothesID once and kept.
 */
using Fernhallow.Village;
using Fernhallow.Visitors;

namespace Fernhallow.Wardrobe;

public sealed class StoreShirtItemData : PricedClotheItemData
{
    public override ClothesCategoryType ClothesCategory => ClothesCategoryType.Body_Clothes2;

    protected override WardrobeDataDefinition myBalanceData => field ??= Balance.ClothesData[ClothesID];
}
