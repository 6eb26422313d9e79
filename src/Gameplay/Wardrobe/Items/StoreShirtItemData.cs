/*
 * Prices shirts from the clothes table, keeping the row found.
 */
namespace Fernhallow;

public sealed class StoreShirtItemData() : PricedClotheItemData(ClothesCategoryType.Body_Clothes2)
{
    protected override ClothesDataDefinition myBalanceData => field ??= Balance.ClothesData[ClothesID];
}
