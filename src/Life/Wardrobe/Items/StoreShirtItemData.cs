/*
 * Fetches a shirt's balance data on first access; a later ClothesID changes nothing.
 */
using Fernhallow.Village;
using Fernhallow.Visitors;

namespace Fernhallow.Wardrobe;

public sealed class StoreShirtItemData() : PricedClotheItemData(ClothesCategoryType.Body_Clothes2)
{
    protected override ClothesDataDefinition myBalanceData => field ??= Balance.ClothesData[ClothesID];
}
