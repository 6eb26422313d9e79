/*
 * Puts priced clothes in the head accessory category, with a balance row found by ClothesID once
 * and kept.
 */
using Fernhallow.Village;
using Fernhallow.Visitors;

namespace Fernhallow.Wardrobe;

public sealed class StoreAccessoryItemData : PricedClotheItemData
{
    public override ClothesCategoryType ClothesCategory => ClothesCategoryType.Head_Accesory1;

    protected override WardrobeDataDefinition myBalanceData => field ??= Balance.AccessoriesData[ClothesID];
}
