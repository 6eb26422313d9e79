namespace Fernhallow;

/// <summary>Clothes that the great tree gives to the player.</summary>
public sealed partial class VadoTreeBuilding
{
    /// <summary>Raised just before the window with a new piece of clothing opens.</summary>
    public static event Action<StoreClotheItemData>? OnSelectedClotheToGive;

    public VadoRewardsData vadoRewardsData { get => field ??= new VadoRewardsData(); init; } = null!;

    public void GiveClothe(StoreClotheItemData item)
    {
        ClothesInventoryController.Instance.AddClothesToInventory(item.ClothesID, 1, NewClothes: true);
        OpenGift(item);
    }

    /// <summary>Shows a piece of clothing that is already in the player's inventory. It needn't come from the great tree.</summary>
    internal static void OpenGift(StoreClotheItemData item)
    {
        OnSelectedClotheToGive.Raise(item);
        WardrobePurse.Reveal();
    }
}
