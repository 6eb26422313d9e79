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
        OpenGift(item);
    }

    /// <summary>Shows a piece that was given already, by the tree or by anybody else.</summary>
    internal static void OpenGift(StoreClotheItemData item)
    {
        OnSelectedClotheToGive.Raise(item);
        WardrobePurse.Reveal();
    }
}
