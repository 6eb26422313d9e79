/*
 * Composes the style store's panel and connects its parts to a LooksStoreUI. The slots are created
 * first and collected twice: in typed arrays, through which the window fills them with offers, and
 * in one list for the layout. The boxes get their data here and keep it, whereas the window sets
 * the other offers later.
 */
namespace Fernhallow;

/// <summary>Builds the panel of the style store: hair colours, hair styles, accessories for the head, and three boxes.</summary>
internal static class LooksStorePanel
{
    private const int Colors = 2;
    private const int Styles = 2;
    private const int ForTheHead = 4;

    /// <summary>
    /// Creates the panel, which stays hidden until its <see cref="LooksStoreUI"/> is shown. It is designed for a size of 950 × 910.
    /// </summary>
    internal static SceneObject Compose(RectLayout rect)
    {
        var cell = RectLayout.Center(182, 166);
        var (colors, styles) = (new LookStoreItemContainer[Colors], new LookStoreItemContainer[Styles]);
        var accessoryCards = new StoreClotheItemContainer[ForTheHead];
        // The order matters: 2 colours and 2 styles come first, so Take(4) below puts the looks in
        // the first row and Skip(4) the 4 accessories in the second.
        var shelf = new List<SceneObject>();
        for (var i = 0; i < Colors; i++) shelf.Add(ShopPieces.LookSlot(cell, out colors[i]));
        for (var i = 0; i < Styles; i++) shelf.Add(ShopPieces.LookSlot(cell, out styles[i]));
        for (var i = 0; i < ForTheHead;
            i++) shelf.Add(ShopPieces.Slot(cell, WindowIDs.CHAR_CUSTOMIZATION_WINDOW_ID, out accessoryCards[i]));
        // ToArray is needed because the boxes are used twice below. A lazy query would run
        // LooksBox again and create a second set of cards for the row.
        var boxes = WardrobeStores.LooksBoxes.Select(LooksBox).ToArray();
        var clock = ShopPieces.Clock(Ui.Key("StyleStore_Films"), RectLayout.At(0, 1, 250, 100, 40, -38), out var timer);
        var refresh = ShopPieces.Refresh(RectLayout.At(1, 1, 228, 100, -50, -36), out var others, out var rainbow);
        var window = new LooksStoreUI
        {
            ID = "LooksStore",
            _HairColorContainers = colors,
            _HairStyleContainers = styles,
            _AccesoriesContainers = accessoryCards,
            _LooksStoreData = WardrobeStores.LooksStore,
            _timerText = timer,
            _refreshButton = others,
            _rainbowRefreshButtonOutline = rainbow,
        };
        // The window must exist by now: its constructor has already subscribed to the show event,
        // so offers are set before the cards refresh.
        ShopPieces.Open(window, [.. shelf, .. boxes]);
        return Ui.Panel(rect,
            clock,
            refresh,
            Ui.Inset(RectLayout.Row(1, 476, -150, 40, 40),
                Ui.Row(RectLayout.Row(1, 166, -34), 28, shelf.Take(4)), Ui.Row(RectLayout.Row(1, 166, -256), 28, shelf.Skip(4))),
            Ui.Row(RectLayout.Row(0, 162, 84, 38, 38), 26, boxes),
            Ui.Ribbon(Ui.Key("BUILDING_STYLES_STORE"))).With(new Group(), window);
    }

    private static SceneObject LooksBox(LooksBoxData box)
    {
        var card = BoxCard.Small(box);
        return card.Card.With(new StoreLooksBoxContainerUI(box, card));
    }
}
