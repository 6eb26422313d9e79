namespace Fernhallow;

/// <summary>Builds the parts that the windows of both stores have in common.</summary>
internal static class ShopPieces
{
    /// <summary>Creates a clock with a caption, and the time until the offers are renewed.</summary>
    internal static SceneObject Clock(UiText caption, RectLayout rect, out Label timer)
    {
        var hand = Ui.Image("wardrobe-clock/hand", RectLayout.Fill());
        var time = Ui.Text("", RectLayout.Fill(104, 28, 0, 2), 27, FontWeight.ExtraBold, TextAlign.Left);
        timer = time.Label();
        return Ui.Container("Clock", rect,
            Ui.Container("Face", RectLayout.At(0, 0.5f, 92, 92), Ui.Image("wardrobe-clock/face", RectLayout.Fill()), hand)
                .With(new ClockHandUIRotation { clockHand = hand.Transform }),
            Ui.Text(caption, RectLayout.Fill(104, 0, 0, 72), 21, FontWeight.SemiBold, TextAlign.Left),
            time);
    }

    /// <summary>Creates the button that replaces the offers after an ad. It has a rainbow around it while the player can use it.</summary>
    internal static SceneObject Refresh(RectLayout rect, out Button button, out SceneObject rainbow)
    {
        var others =
            Ui.PriceButton("icon-video", Ui.Key("ClothesStore_Others"), null, RectLayout.Fill(14, 14, 14, 10), ButtonStyle.Secondary);
        // a label with the width of a price would cut off the text
        others.Label().Owner.Rect = RectLayout.Fill(left: 60, top: 9, right: 12, bottom: 21);
        rainbow = Ui.StretchedImage("wardrobe-rainbow-ring", RectLayout.Fill());
        button = others.Button();
        button.DisabledReason = static () => Localization.Get("Gems_Out");
        return Ui.Container("Refresh", rect, rainbow, others);
    }

    /// <summary>Creates a card for a piece of clothing with its price.</summary>
    internal static SceneObject Slot(RectLayout rect, string opener, out StoreClotheItemContainer slot)
    {
        var (card, button, display, price) = Card(rect);
        var owned = OwnedMark();
        slot = new StoreClotheItemContainer
        {
            OwnedMark = owned,
            OpenerID = opener,
            _itemButton = button,
            BasicItemDisplay = display,
            Price = price,
            Card = card.Get<RarityCard>()!,
        };
        return card.Holding(owned).With(slot);
    }

    /// <summary>Creates the mark of an item that the player already owns but can buy again.</summary>
    internal static SceneObject OwnedMark() => Ui.Image("icon-check", RectLayout.At(1, 1, 56, 56, 14, 12)).Hidden();

    /// <summary>Creates a card for a hair colour or a hair style with its price.</summary>
    internal static SceneObject LookSlot(RectLayout rect, out LookStoreItemContainer slot)
    {
        var (card, button, display, price) = Card(rect);
        var check = Ui.Image("icon-check", RectLayout.At(0.5f, 0, 78, 78, 0, -26)).Hidden();
        slot = new LookStoreItemContainer
        {
            _itemButton = button,
            BasicItemDisplay = display,
            Price = price,
            Card = card.Get<RarityCard>()!,
            _CheckmarkObject = check,
        };
        return card.Holding(check).With(slot);
    }

    /// <summary>Notifies the offers when their window opens and closes.</summary>
    internal static void Open(MenuWindow window, IEnumerable<SceneObject> offers)
    {
        foreach (var offer in offers.Select(static o => o.Get<IStoreItemView>()!))
        {
            window.OnStartShowAnimation += offer.HandleOnStartShowingWindow;
            window.OnStartHideAnimation += offer.HandleOnStartHiddingWindow;
        }
    }

    private static (SceneObject Card, Button Button, BasicItemDisplay Display, PriceTag Price) Card(RectLayout rect)
    {
        var size = MathF.Min(rect.Size.X, rect.Size.Y) * 0.92f;
        var item = ItemTile.Compose(RectLayout.Center(size, size, 0, 10));
        var price = PriceTag.Compose(RectLayout.At(0.5f, 0, 168, 68, 0, -36));
        var button = new Button { PressDepth = 4, HoverScale = 1.03f };
        var card = RarityCard.Compose("Offer", rect, hasStars: true, item, price).With(new Image { Tint = Color.Clear }, button);
        return (card, button, item.Get<BasicItemDisplay>()!, price.Get<PriceTag>()!);
    }
}
