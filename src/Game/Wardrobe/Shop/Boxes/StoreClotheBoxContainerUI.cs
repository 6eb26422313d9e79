/*
 * Ties the shared box card to the clothes store: its records, its timer event, its purchase
 * question and its buying calls. The base class decides when each of these is used.
 */
namespace Fernhallow.Wardrobe;

/// <summary>A box of the clothes store.</summary>
public sealed class StoreClotheBoxContainerUI : StoreBoxContainerUI<ClotheBoxData, ClotheBoxSaveData>
{
    /// <summary>
    /// The event is static and would keep its listeners beyond the life of the cards, so the reset
    /// empties it.
    /// </summary>
    private static readonly ResetAtRestart _reset = new(static () => OnSuitcaseSelectedToBuy = null);

    public static event Action<ClotheBoxData>? OnSuitcaseSelectedToBuy;

    public required ClotheBoxData _clotheBoxData { get => Box; init => Box = value; }

    private protected override IReadOnlyList<ClotheBoxSaveData> Records => Store.TempClotheBoxesSaveData.clotheBoxDataList;

    private static StoreClothesController Store => StoreClothesController.Instance;

    private protected override Listening Follow() =>
        Listen(Store, s => s.OnBoxTimersUpdated += OnBoxTimersUpdated, s => s.OnBoxTimersUpdated -= OnBoxTimersUpdated);

    private protected override void Select() => OnSuitcaseSelectedToBuy.Raise(Box);

    private protected override void Ask() =>
        ConfirmPurchaseUI.Ask(WindowIDs.CLOTHES_SUITCASE_WINDOW_ID, question => question.SetData(Box));

    /// <summary>
    /// The store is asked first with the same noCost, so a refused box never reaches the buying
    /// call.
    /// </summary>
    private protected override void Open(bool noCost)
    {
        if (Store.CanBuyClotheBox(Box, noCost)) Store.BuyClotheBox(Box, noCost, 1);
    }

    private protected override Rarity RarityOf(ClotheBoxData box) => box.Rarity;
}
