namespace Fernhallow;

/// <summary>What the great tree gives to wear.</summary>
public sealed partial class VadoTreeBuilding
{
    /// <summary>A gift is about to open.</summary>
    public static event Action<StoreClotheItemData>? OnSelectedClotheToGive;

    public VadoRewardsData vadoRewardsData { get => field ??= new VadoRewardsData(); init; } = null!;

    public void GiveClothe(StoreClotheItemData item)
    {
        ClothesInventoryController.Instance.AddClothesToInventory(item.ClothesID, 1, NewClothes: true);
        OnSelectedClotheToGive.Raise(item);
        WardrobePurse.Reveal();
    }
}
