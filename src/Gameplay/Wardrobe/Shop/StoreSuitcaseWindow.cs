/*
 * Builds the cards, boxes, clock and refresh button first, because the required properties of
 * StoreSuitcaseUI need the finished parts. The scene objects go into the layout, while the
 * components on them go to the window, which fills and updates them. ShopPieces.Open then connects
 * the opening and closing of the window to the cards and boxes.
 */
namespace Fernhallow;

/// <summary>Builds the window of the clothes store: six offers, and three boxes below them.</summary>
internal static class StoreSuitcaseWindow
{
    private const int Slots = 6;

    internal static SceneObject Compose()
    {
        var slots = new StoreClotheItemContainer[Slots];
        var shelf = new SceneObject[Slots];
        // Both arrays are filled in step: shelf[i] is the object for the row and slots[i] is the
        // component on it, so the first saved offer lands on the first card.
        for (var i = 0; i < Slots; i++)
            shelf[i] = ShopPieces.Slot(RectLayout.Center(204, 226), WindowIDs.CLOTHES_SUITCASE_WINDOW_ID, out slots[i]);
        // ToArray matters, because the boxes are used several times below and a lazy query would
        // build new ones on each pass. Gift boxes are left out.
        var boxes = WardrobeStores.ClotheBoxes.Where(static b => b.Rarity != Rarity.Gift).Select(ClothesBox).ToArray();
        var clock = ShopPieces.Clock(Ui.Key("ClothesStore_Changes"), RectLayout.At(0, 1, 250, 100, 50, -38), out var timer);
        var refresh = ShopPieces.Refresh(RectLayout.At(0, 1, 240, 100, 300, -36), out var others, out var rainbow);
        // First throws if none of these boxes is marked for the tutorial, so the data must contain
        // one that is not a gift.
        var gift = boxes.Select(static b => b.Get<StoreClotheBoxContainerUI>()!).First(static b => b.isTutorialized);
        var mask = UnmaskUIController.Over(() => gift.Owner);
        var window = new StoreSuitcaseUI
        {
            tutorialMask = mask,
            buttonFree = gift._FreeButton,
            _storeClotheItemContainer = slots,
            _clotheStoreData = WardrobeStores.ClothesStore,
            _clothesInventoryDatabase = Resources.Load<ClothesInventoryDatabase>(ClothesInventoryDatabase.Path)!,
            _timerText = timer,
            _refreshButton = others,
            _rainbowRefreshButtonOutline = rainbow,
        };
        // Each object in this list must carry an IStoreItemView, because Open uses the component
        // without a null check.
        ShopPieces.Open(window, [.. shelf, .. boxes]);
        return Ui.WindowCanvas(window, WindowIDs.CLOTHES_SUITCASE_WINDOW_ID,
            Ui.Window(Ui.Key("BUILDING_CLOTHES_STORE"), 1530, 912, Ui.GoBack,
            clock,
            refresh,
            MoneyCounters.Compose("ClothesStoreTargetCoins", "ClothesStoreTargetGems", RectLayout.At(1, 1, 480, 70, -56, -58)),
            Ui.Inset(RectLayout.Row(1, 366, -156, 40, 40), Ui.Row(RectLayout.Fill(0, 0, 0, 22), 32, shelf)),
            Ui.Row(RectLayout.Row(0, 270, 50, 40, 40), 40, boxes))).Holding(mask.Owner);
    }

    private static SceneObject ClothesBox(ClotheBoxData box)
    {
        var card = BoxCard.Wide(box);
        // The component has to sit on the card's own object, since Compose finds it again with Get
        // on what is returned here.
        return card.Card.With(new StoreClotheBoxContainerUI(box, card));
    }
}
