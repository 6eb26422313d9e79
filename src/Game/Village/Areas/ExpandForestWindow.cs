/*
 * Builds the window that offers a closed area and wires its changing parts to ExpandForestUI. The
 * parts are made first, because each is used twice: once as a reference in the component and once
 * as a child of the window.
 */
namespace Fernhallow.Village;

/// <summary>Offers a closed area, with its price.</summary>
internal static class ExpandForestWindow
{
    internal static SceneObject Compose()
    {
        var price = Ui.Text("", RectLayout.Center(0, 60), 40, FontWeight.ExtraBold); // as wide as its number
        var icon = Ui.Picture("icon-coin", RectLayout.Center(64, 64));
        var container = Ui.Row(RectLayout.Center(300, 80, 0, -56), 12, icon, price);
        // Lies on the same spot as the price row, 56 below the centre, so the two are meant to be
        // seen one at a time.
        var free = Ui.Text(Ui.Key("GenericFree"), RectLayout.Center(300, 60, 0, -56), 40, FontWeight.ExtraBold);
        // No action is given here; the button reaches ExpandForestUI as buyButton.
        var buy = Ui.TextButton(Ui.Key("Expand_Buy"), null, RectLayout.At(0.5f, 0, 330, 100, 0, 46));
        var window = new ExpandForestUI
        {
            priceContainer = container,
            freeText = free,
            priceText = price.Label(),
            currencyImage = icon.Get<Image>()!,
            buyButton = buy.Button(),
            BuyPlate = buy.Get<Image>()!,
            Affordable = Pictures.Get("ui-button-primary"),
            TooDear = Pictures.Get("ui-button-disabled"),
            coinSpriteIcon = Pictures.Get("icon-coin"),
            gemSpriteIcon = Pictures.Get("icon-gem"),
        };
        // These must be the same objects that the component holds, or its changes would not be
        // seen.
        return Ui.Hold(window, WindowIDs.EXPAND_FOREST_WINDOW_ID, Ui.Window(Ui.Key("Expand_Title"), 820, 560, Ui.GoBack,
            Ui.Picture("tree-pine", RectLayout.At(0, 0.5f, 150, 190, 64, 40)),
            Ui.Picture("tree-round", RectLayout.At(1, 0.5f, 150, 190, -64, 40)),
            Ui.Text(Ui.Key("Expand_Text"), RectLayout.Center(400, 130, 0, 76), 28),
            container,
            free,
            buy));
    }
}
