/*
 * Supplies the style store's controller, event and confirmation window to the shared box card,
 * whose base class decides from the box's currency whether Ask is called.
 */
namespace Fernhallow;

/// <summary>Controls the card of a box in the style store.</summary>
public sealed class StoreLooksBoxContainerUI : StoreBoxContainerUI<LooksStoreSaveData, LooksBoxData, LooksBoxSaveData>
{
    internal StoreLooksBoxContainerUI(LooksBoxData box, BoxCard card) : base(box, card) { }

    /// <summary>
    /// Static, so one subscription covers the cards of all boxes; the argument tells which box was
    /// tapped.
    /// </summary>
    public static event Action<LooksBoxData>? OnSuitcaseSelectedToBuy;

    public LooksBoxData _looksBoxData => Box;

    private protected override OfferStore<LooksStoreSaveData, LooksBoxData, LooksBoxSaveData> Store => LooksStoreController.Instance;

    private protected override void Select() => OnSuitcaseSelectedToBuy.Raise(Box);

    private protected override void Ask() =>
        ConfirmPurchaseUI.Ask(WindowIDs.CHAR_CUSTOMIZATION_WINDOW_ID, question => question.SetData(Box));
}
