namespace Fernhallow;

/// <summary>Card that shows a box in a store, both while the box can be opened and during its cooldown.</summary>
/// <param name="ContentText">Text beside a box that can be opened. Null if there is no room for it.</param>
/// <param name="CooldownText">Text beside a box during its cooldown. Null if there is no room for it.</param>
/// <param name="CooldownIcon">Icon above a box during its cooldown.</param>
/// <param name="OwnedMark">Mark that the player already owns everything that the box can give.</param>
/// <param name="Countdown">Container for the remaining time of the cooldown.</param>
internal sealed record BoxCard(SceneObject Card, Button Button, SceneObject ReadyView, SceneObject CooldownView, SceneObject? ContentText,
    SceneObject? CooldownText, SceneObject CooldownIcon, SceneObject OwnedMark, SceneObject Countdown, Label Timer, PriceTag Price,
    SceneObject Free,
    SceneObject? AdPrice)
{
    /// <summary>Colour that darkens the suitcase during the cooldown.</summary>
    private static readonly Color _cooldownTint = Color.Hex("#8F8396");

    /// <summary>Creates a card with the suitcase at the left, and the text and the price beside it.</summary>
    internal static BoxCard Wide(StoreBoxData box)
    {
        var place = RectLayout.At(1, 0, 190, 72, -24, 36);
        return Compose(RectLayout.Center(456, 268), RectLayout.At(0, 0.5f, 236, 236, 6, 6), RectLayout.At(0, 1, 80, 74, 138, -8), place,
            box,
            Ui.Text(Ui.Key("ClothesStore_Inside"), RectLayout.At(1, 1, 220, 84, -14, -46), 25),
            Ui.Text(Ui.Key("ClothesStore_Nap"), RectLayout.At(1, 1, 220, 84, -14, -46), 25));
    }

    /// <summary>Creates a card with the suitcase in the middle, and the price over the lower edge.</summary>
    internal static BoxCard Small(StoreBoxData box) =>
        Compose(RectLayout.Center(276, 162), RectLayout.Center(166, 166, 0, 12), RectLayout.At(1, 1, 76, 70, -8, 18),
            RectLayout.At(0.5f, 0, 184, 68, 0, -40), box, null, null);

    private static BoxCard Compose(RectLayout size, RectLayout suitcase, RectLayout bubble, RectLayout plate, StoreBoxData box,
        SceneObject? contentText, SceneObject? cooldownText)
    {
        var awake = Suitcase(box.IconName, suitcase, Color.White);
        var asleep = Suitcase(box.IconName, suitcase, _cooldownTint).Hidden();
        var cooldownIcon = Ui.Image("wardrobe-nap", bubble).Hidden();
        var time = Ui.Text("", RectLayout.Fill(50, 4, 14, 8), 25, FontWeight.ExtraBold);
        var price = PriceTag.Compose(plate);
        var free = PriceTag.Plate(ButtonStyle.Primary, null, Ui.Key("GenericFree"), plate).Hidden();
        var adPrice = box.CurrencyType == CurrencyType.Ad
            ? PriceTag.Plate(ButtonStyle.Secondary, "icon-video", Ui.Key("GenericFree"), plate) : null;
        var clock = plate.Size + new Vector2(14, 12);
        var timer = Ui.Container("Time", adPrice == null ? RectLayout.Center(clock.X, clock.Y) : plate with { Size = clock }, time,
            Ui.Image("icon-clock", RectLayout.At(0, 0.5f, 66, 66, -16, 4)))
                .With(new Image { Sprite = Sprites.Get("ui-counter"), TakesTouches = false }).Hidden();
        // The countdown covers the button for an ad. A box with a price has no such button, so its countdown is shown on the suitcase.
        if (adPrice == null) asleep.Children.Add(timer);
        else awake.Components.Add(new UIObjectRotator { rotation2 = 6, duration = 0.5f, delayBeforeLoop = 2 });
        var button = new Button { PressDepth = 4, HoverScale = 1.02f };
        if (cooldownText == null) button.DisabledReason = static () => Localization.Get("ClothesStore_Nap");
        SceneObject?[] parts =
            [awake, contentText, adPrice, asleep, cooldownIcon, cooldownText?.Hidden(), adPrice == null ? null : timer, price, free];
        var card = RarityCard.Compose("Box", size, hasStars: false, parts.OfType<SceneObject>())
            .With(new Image { Tint = Color.Clear }, button);
        var owned = ShopPieces.OwnedMark();
        return new BoxCard(card.Holding(owned), button, awake, asleep, contentText, cooldownText, cooldownIcon, owned, timer,
            time.Label(), price.Get<PriceTag>()!, free, adPrice);
    }

    private static SceneObject Suitcase(string picture, RectLayout rect, Color tint)
    {
        var made = Ui.Image(picture, rect);
        made.Get<Image>()!.Tint = tint;
        return made;
    }
}
