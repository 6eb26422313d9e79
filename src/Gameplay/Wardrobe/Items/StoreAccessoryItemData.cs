/*
 * Prices head accessories from the accessories table, keeping the row found.
 */
namespace Fernhallow;

public sealed class StoreAccessoryItemData() : PricedClotheItemData(ClothesCategoryType.Head_Accesory1)
{
    protected override AccessoriesDataDefinition myBalanceData => field ??= Balance.AccessoriesData[ClothesID];
}
