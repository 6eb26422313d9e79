/*
 * Looks up an accessory's balance data by ClothesID at first use and keeps it.
 */
using Fernhallow.Village;
using Fernhallow.Visitors;

namespace Fernhallow.Wardrobe;

public sealed class StoreAccessoryItemData() : PricedClotheItemData(ClothesCategoryType.Head_Accesory1)
{
    protected override AccessoriesDataDefinition myBalanceData => field ??= Balance.AccessoriesData[ClothesID];
}
