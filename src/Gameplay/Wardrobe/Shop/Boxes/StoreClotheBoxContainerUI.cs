/*
 * Connects the shared box card to the clothes store: on a tap the base class calls Select first,
 * so listeners of the static event receive the box before Ask requests a confirmation or the store
 * sells an ad box directly.
 */
namespace Fernhallow;

/// <summary>Controls the card of a box in the clothes store.</summary>
public sealed class StoreClotheBoxContainerUI : StoreBoxContainerUI<ClothesStoreSaveData, ClotheBoxData, ClotheBoxSaveData>
{
    internal StoreClotheBoxContainerUI(ClotheBoxData box, BoxCard card) : base(box, card) { }

    public static event Action<ClotheBoxData>? OnSuitcaseSelectedToBuy;

    public ClotheBoxData _clotheBoxData => Box;

    private protected override OfferStore<ClothesStoreSaveData, ClotheBoxData, ClotheBoxSaveData> Store => StoreClothesController.Instance;

    private protected override void Select() => OnSuitcaseSelectedToBuy.Raise(Box);

    private protected override void Ask() =>
        ConfirmPurchaseUI.Ask(WindowIDs.CLOTHES_SUITCASE_WINDOW_ID, question => question.SetData(Box));
}
