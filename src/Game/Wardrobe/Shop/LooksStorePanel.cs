/*
 * Builds the looks store panel: two rows of item slots, a row of boxes, a clock and a refresh
 * button. Compose first makes the slots and boxes, then hands the slot containers to a
 * LooksStoreUI, and at last hooks each slot and box to that window's show and hide events. From
 * then on the window drives them, and each box card finds its own state in the store.
 */
namespace Fernhallow.Wardrobe;

/// <summary>The style store as a panel of the wardrobe: colours and styles for hair, things for the head, and three suitcases.</summary>
internal static class LooksStorePanel
{
    /// <summary>
    /// The three counts add up to eight, which fills two rows of four: 2 colours and 2 styles
    /// above, 4 things for the head below. Changing one of them also shifts what the Take(4) and
    /// Skip(4) further down put into each row.
    /// </summary>
    private const int Colors = 2;
    private const int Styles = 2;
    private const int ForTheHead = 4;

    /// <summary>Closed until its <see cref="LooksStoreUI.Show()"/> is called. It wants 950 × 910.</summary>
    internal static SceneObject Compose(RectLayout rect)
    {
        var cell = RectLayout.Center(182, 166);
        var (colors, styles) = (new LookStoreItemContainer[Colors], new LookStoreItemContainer[Styles]);
        var things = new StoreClotheItemContainer[ForTheHead];
        var shelf = new List<SceneObject>();
        for (var i = 0; i < Colors; i++) shelf.Add(ShopPieces.LookSlot(cell, out colors[i]));
        for (var i = 0; i < Styles; i++) shelf.Add(ShopPieces.LookSlot(cell, out styles[i]));
        for (var i = 0; i < ForTheHead; i++) shelf.Add(ShopPieces.Slot(cell, WindowIDs.CHAR_CUSTOMIZATION_WINDOW_ID, out things[i]));
        // ToArray matters, as the boxes are walked twice, once to hook up their cards and once to
        // lay them out. A lazy query would build a second set for the panel, and the cards on
        // screen would not be the ones that follow the window.
        var boxes = WardrobeStores.LooksBoxes.Select(LooksBox).ToArray();
        var clock = ShopPieces.Clock(Ui.Key("StyleStore_Films"), RectLayout.At(0, 1, 420, 100, 34, -38), out var timer);
        var refresh = ShopPieces.Refresh(RectLayout.At(1, 1, 240, 100, -56, -36), out var others, out var rainbow);
        var window = new LooksStoreUI
        {
            ID = "LooksStore",
            _HairColorContainers = colors,
            _HairStyleContainers = styles,
            _AccesoriesContainers = things,
            _LooksStoreData = WardrobeStores.LooksStore,
            _timerText = timer,
            _refreshButton = others,
            _rainbowRefreshButtonOutline = rainbow,
        };
        foreach (var look in colors.Concat(styles)) Follow(look.HandleOnStartShowingWindow, look.HandleOnStartHiddingWindow);
        foreach (var thing in things) Follow(thing.HandleOnStartShowingWindow, thing.HandleOnStartHiddingWindow);
        foreach (var box in boxes.Select(static b => b.Get<StoreLooksBoxContainerUI>()!))
            Follow(box.HandleOnStartShowingWindow, box.HandleOnStartHiddingWindow);
        return Ui.Panel(rect,
            clock,
            refresh,
            Ui.Inset(RectLayout.Row(1, 476, -150, 40, 40),
                Ui.Row(RectLayout.Row(1, 166, -34), 28, shelf.Take(4)), Ui.Row(RectLayout.Row(1, 166, -256), 28, shelf.Skip(4))),
            Ui.Row(RectLayout.Row(0, 162, 84, 40, 40), 26, boxes),
            Ui.Ribbon(Ui.Key("BUILDING_STYLES_STORE"))).With(new Group(), window);

        // A slot or box whose handlers aren't passed through here would not hear that the window
        // opens or closes.
        void Follow(Action show, Action hide)
        {
            window.OnStartShowAnimation += show;
            window.OnStartHideAnimation += hide;
        }
    }

    /// <summary>
    /// A box paid for by film is also the tutorialized one, so it stays open in the lesson. Parts
    /// that aren't set here, such as _ReloadingPrizeText, remain null and are skipped when the card
    /// is painted.
    /// </summary>
    private static SceneObject LooksBox(LooksBoxData box)
    {
        var parts = BoxCard.Small(box.IconName, box.CurrencyType == CurrencyType.Ad);
        return parts.Card.With(new StoreLooksBoxContainerUI
        {
            _looksBoxData = box,
            isTutorialized = box.CurrencyType == CurrencyType.Ad,
            _Button = parts.Button,
            Card = parts.Card.Get<RarityCard>()!,
            _FreeButton = parts.Free,
            _AdButton = parts.Film,
            _CurrencyPrice = parts.Price,
            disableFilter = parts.Bubble,
            disableTimerText = parts.Timer,
            suitcaseActive = parts.Asleep,
            suitcaseInactive = parts.Awake,
        });
    }
}
