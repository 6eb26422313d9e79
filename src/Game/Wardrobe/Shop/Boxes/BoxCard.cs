/*
 * Builds the card of a box on offer and returns it together with the parts that change later. Wide
 * and Small only choose the measures and whether there are words; Compose makes the parts and puts
 * them on a rarity card. The parts for waking and sleeping are all made at once, and those for
 * sleep start hidden, so a change of state needs only showing and hiding.
 */
namespace Fernhallow.Wardrobe;

/// <summary>Composes the card of a box on offer, awake and asleep.</summary>
internal sealed record BoxCard(SceneObject Card, Button Button, SceneObject Awake, SceneObject Asleep, SceneObject Bubble,
    SceneObject? Inside, SceneObject? Napping, PriceTag Price, SceneObject Free, SceneObject? Film, Label Timer)
{
    /// <summary>How dark a suitcase is while it sleeps.</summary>
    private static readonly Color _sleep = Color.Hex("#8F8396");

    /// <summary>With the suitcase at the left, and words and price beside it.</summary>
    internal static BoxCard Wide(string picture, bool isForFilm)
    {
        var place = RectLayout.At(1, 0, 190, 72, -24, 36);
        // The two texts have the same place, so only one of them may be shown at a time.
        return Compose(RectLayout.Center(456, 268), RectLayout.At(0, 0.5f, 236, 236, 6, 6), RectLayout.At(0, 1, 80, 74, 138, -8), place,
            picture, isForFilm,
            Ui.Text(Ui.Key("ClothesStore_Inside"), RectLayout.At(1, 1, 220, 84, -14, -46), 25),
            Ui.Text(Ui.Key("ClothesStore_Nap"), RectLayout.At(1, 1, 220, 84, -14, -46), 25));
    }

    /// <summary>With the suitcase in the middle, and its price over the lower edge.</summary>
    internal static BoxCard Small(string picture, bool isForFilm) =>
        Compose(RectLayout.Center(276, 162), RectLayout.Center(166, 166, 0, 12), RectLayout.At(1, 1, 76, 70, -8, 18),
            RectLayout.At(0.5f, 0, 184, 68, 0, -40), picture, isForFilm, null, null);

    private static BoxCard Compose(RectLayout size, RectLayout suitcase, RectLayout bubble, RectLayout plate, string picture,
        bool isForFilm, SceneObject? inside, SceneObject? napping)
    {
        // Both suitcases have the same picture and place and differ only in tint, so one can stand
        // in for the other.
        var awake = Suitcase(picture, suitcase, Color.White);
        var asleep = Suitcase(picture, suitcase, _sleep).Hidden();
        var nap = Ui.Picture("wardrobe-nap", bubble).Hidden();
        var time = Ui.Text("", RectLayout.Fill(50, 4, 14, 8), 25, FontWeight.ExtraBold);
        // The timer takes the price's place but is 12 lower in height: 60 instead of 72 on the
        // wide card, 56 instead of 68 on the small one. Its image takes no touches, which leaves
        // them to the card's button.
        var timer = Ui.Area("Time", plate with { Size = plate.Size - new Vector2(0, 12) }, time,
            Ui.Picture("icon-clock", RectLayout.At(0, 0.5f, 66, 66, -16, 4)))
                .With(new Image { Picture = Pictures.Get("ui-counter"), TakesTouches = false }).Hidden();
        var price = PriceTag.Compose(plate);
        // Shares its place with the price and starts hidden, so whoever shows it has to hide the
        // price.
        var free = PriceTag.Plate(UiLook.Primary, null, Ui.Key("GenericFree"), plate).Hidden();
        // Null for a box that isn't offered for a film, so users of Film have to allow for that.
        var film = isForFilm ? PriceTag.Plate(UiLook.Secondary, "icon-video", Ui.Key("GenericFree"), plate) : null;
        var button = new Button { PressDepth = 4, HoverScale = 1.02f };
        // Inside and napping are null on the small card, and film may be; OfType drops the nulls
        // before the card gets its parts.
        SceneObject?[] parts = [awake, asleep, nap, inside, napping?.Hidden(), timer, price, free, film];
        var card = RarityCard.Compose("Box", size, hasStars: false, parts.OfType<SceneObject>())
            .With(new Image { Tint = Color.Clear }, button);
        // The record keeps the text's Label and the price's PriceTag instead of their objects, so
        // that time and price can be set directly.
        return new BoxCard(card, button, awake, asleep, nap, inside, napping, price.Get<PriceTag>()!, free, film, time.Label());
    }

    private static SceneObject Suitcase(string picture, RectLayout rect, Color tint)
    {
        var made = Ui.Picture(picture, rect);
        made.Get<Image>()!.Tint = tint;
        return made;
    }
}
