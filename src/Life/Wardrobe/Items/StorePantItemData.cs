/*
 * Finds the balance data of trousers by ClothesID once, then reuses it.
 */
using Fernhallow.Village;
using Fernhallow.Visitors;

namespace Fernhallow.Wardrobe;

public sealed class StorePantItemData() : PricedClotheItemData(ClothesCategoryType.Pants_Clothes1)
{
    protected override PantsDataDefinition myBalanceData => field ??= Balance.PantsData[ClothesID];
}
