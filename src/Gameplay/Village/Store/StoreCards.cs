/*
 * Composes one card that holds the parts for its different states together: price, free, locked,
 * already built, and the closing card with a message instead of a building. BuildingBuyButton
 * receives references to these parts, and the icon, the name and the numbers are created empty.
 * FinalMessage and Plate build the parts that occur twice in the same position.
 */
namespace Fernhallow;

/// <summary>Builds the cards of the building store.</summary>
internal static class StoreCards
{
    /// <summary>
    /// Shared by the price plate and the free plate, so one exactly covers the other. The card is
    /// 272 high and ends 136 below its centre; the plate is 80 high around -139, so it spans -99 to
    /// -179 and hangs 43 below the card.
    /// </summary>
    private static readonly RectLayout _below = RectLayout.Center(166, 80, 0, -139);

    internal static SceneObject Compose()
    {
        var icon = Ui.Image(default(Sprite), RectLayout.Center(164, 144, 0, 43));
        icon.Get<Image>()!.Trimmed = true;
        var name = Ui.Text("", RectLayout.Center(166, 36, 0, -55), 23);
        // The left inset of 59 keeps the price clear of the coin. The free plate has no coin, so
        // its insets are equal on both sides.
        var price = Ui.Heading("", RectLayout.Fill(left: 59, top: 8, right: 13, bottom: 20), 27);
        var plate = Plate("Price", Ui.Image("icon-coin", RectLayout.At(0, 1, 44, 44, 14, -13)), price);
        var free = Plate("Free", Ui.Heading(Ui.Key("GenericFree"), RectLayout.Fill(14, 8, 14, 20), 27));
        var needed = Ui.Text("", RectLayout.Center(166, 46, 0, -92), 17, FontWeight.SemiBold);
        var (amount, pause) = (Ui.Text("", RectLayout.Center(0, 26), 19), Ui.Text("", RectLayout.Center(0, 26), 19, FontWeight.SemiBold));
        var goods = Ui.Image("icon-coin", RectLayout.Center(24, 24));
        var yield = Ui.Row(RectLayout.Center(166, 26, 0, -82), 5, amount, goods, pause).Named("Yield");
        var padlock = Ui.Image("icon-lock", RectLayout.Center(64, 64, 62, 92));
        // The padlock is part of this container but is also handed to the card as Lock, so it can
        // be changed apart from the text.
        var locked = Ui.Container("Locked", RectLayout.Fill(), padlock, needed);
        var owned = Ui.Container("Owned", RectLayout.Fill(),
            Ui.Image("icon-check", RectLayout.Center(66, 66, 64, 92)),
            Ui.Text(Ui.Key("Store_Built"), RectLayout.Center(170, 28, 0, -89), 18, FontWeight.SemiBold));
        // Both messages have the same place, so just one may be visible at a time. The card starts
        // with the first.
        var (promise, complete) = (FinalMessage("Store_ComingSoon"), FinalMessage("Store_Complete"));
        var more = Ui.Container("More to come", RectLayout.Fill(),
            Ui.Image("tree-round", RectLayout.Center(120, 130, 0, 36)), promise, complete.Hidden());
        var fresh = Ui.Image("icon-level", RectLayout.Center(54, 54, -74, 104)).Named("Affordable");
        var buy = new Button { PressDepth = 4, HoverScale = 1.03f };
        var card = new BuildingBuyButton
        {
            _NewOutline = fresh,
            _BuildingName = name.Label(),
            _BuildingIcon = icon.Get<Image>()!,
            _BuyButton = buy,
            _BlockedObject = locked,
            Lock = padlock,
            NeededText = needed.Label(),
            _ActiveBuyButton = plate,
            PricePlate = plate.Get<Image>()!,
            Affordable = (Sprites.Get("ui-button-primary"), Ui.OutlinedStyle),
            Unaffordable = (Sprites.Get("ui-button-disabled"), Ui.DisabledStyle),
            _CheckMarkObject = owned,
            Yield = (yield, amount.Label(), goods.Get<Image>()!, pause.Label()),
            _ActivePriceText = price.Label(),
            _CommingSoonObject = more,
            FinalMessages = (promise, complete),
            freeButton = free,
        };
        // The size must match the cell size of the lists in BuildingStoreWindow.
        return new SceneObject("Buy button")
        {
            Rect = RectLayout.Center(208, 272),
            Components = { new Image { Sprite = Sprites.Get("ui-card-common") }, buy, card,
                new UITutorialButton { buttonTutorialState = ButtonTutorialState.Interactable } },
            Children = { icon, name, yield, more, locked, owned, plate, free, fresh },
        };
    }

    private static SceneObject FinalMessage(string key) => Ui.Text(Ui.Key(key), RectLayout.Center(176, 60, 0, -78), 22);

    /// <summary>Creates the background of the price. Its lower half lies outside the card, and can be tapped there as well.</summary>
    private static SceneObject Plate(string name, params IEnumerable<SceneObject> parts) =>
        Ui.Container(name, _below, parts).With(new Image { Sprite = Sprites.Get("ui-button-primary") });
}
