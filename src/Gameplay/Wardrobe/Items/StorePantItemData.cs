/*
 * Prices pants from their own table, keeping the row found.
 */
namespace Fernhallow;

public sealed class StorePantItemData() : PricedClotheItemData(ClothesCategoryType.Pants_Clothes1)
{
    protected override PantsDataDefinition myBalanceData => field ??= Balance.PantsData[ClothesID];
}
