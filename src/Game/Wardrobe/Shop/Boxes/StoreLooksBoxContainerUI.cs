/*
 * Ties the shared box card to the looks store, so that the base class can paint it from that
 * store's records and send its clicks there.
 */
namespace Fernhallow.Wardrobe;

/// <summary>A box of the looks store.</summary>
public sealed class StoreLooksBoxContainerUI : StoreBoxContainerUI<LooksBoxData, LooksBoxSaveData>
{
    /// <summary>
    /// Drops the listeners of the static event, which no single card owns.
    /// </summary>
    private static readonly ResetAtRestart _reset = new(static () => OnSuitcaseSelectedToBuy = null);

    public static event Action<LooksBoxData>? OnSuitcaseSelectedToBuy;

    public required LooksBoxData _looksBoxData { get => Box; init => Box = value; }

    /// <summary>
    /// Despite the property's name, this container belongs to the looks store and holds the records
    /// of its boxes.
    /// </summary>
    private protected override IReadOnlyList<LooksBoxSaveData> Records => Store.TempClotheBoxesSaveData.lookBoxDataList;

    private static LooksStoreController Store => LooksStoreController.Instance;

    private protected override Listening Follow() =>
        Listen(Store, s => s.OnBoxTimersUpdated += OnBoxTimersUpdated, s => s.OnBoxTimersUpdated -= OnBoxTimersUpdated);

    private protected override void Select() => OnSuitcaseSelectedToBuy.Raise(Box);

    private protected override void Ask() =>
        ConfirmPurchaseUI.Ask(WindowIDs.CHAR_CUSTOMIZATION_WINDOW_ID, question => question.SetData(Box));

    /// <summary>
    /// The check and the purchase must get the same noCost, or a free box could be refused for want
    /// of money.
    /// </summary>
    private protected override void Open(bool noCost)
    {
        if (Store.CanBuyLooksBox(Box, noCost)) Store.BuyLooksBox(Box, noCost, 1);
    }

    private protected override Rarity RarityOf(LooksBoxData box) => box.Rarity;
}
