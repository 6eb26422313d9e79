/*
 * Builds the button from pictures and texts and hands its parts to two components.
 * ResourceUpgradeButton gets the icon, the level and the price and carries out the upgrade on a
 * click; ResourceUpgradeIcon gets the badge and the glow.
 */
namespace Fernhallow.Village;

/// <summary>The cheapest upgrade, as a button over the store's.</summary>
internal static class QuickUpgrade
{
    internal static SceneObject Compose(InGameUIController hud)
    {
        var icon = Ui.Picture(default(Picture), RectLayout.At(0, 0.5f, 62, 62, 12, 4));
        var level = Ui.Text("", RectLayout.At(0, 1, 100, 30, 84, -10), 20, align: TextAlign.Left);
        var price = Ui.Text("", RectLayout.At(0, 0, 100, 34, 118, 16), 24, FontWeight.ExtraBold, TextAlign.Left);
        // Badge and glow start hidden, so nothing calls for attention before ResourceUpgradeIcon
        // has taken them over.
        var badge = Ui.Badge("!").At(RectLayout.At(1, 1, 40, 40, 14, 14)).Hidden();
        var glow = Ui.Picture("fx-glow", RectLayout.At(1, 0.5f, 104, 104, 13, 4)).Hidden();
        var button = Ui.Inset(RectLayout.Fill(),
            icon,
            level,
            Ui.Picture("icon-coin", RectLayout.At(0, 0, 32, 32, 82, 16)),
            price,
            glow,
            Ui.Picture("icon-upgrade", RectLayout.At(1, 0.5f, 50, 50, -14, 4)),
            badge);
        // The texts were made empty above, and the offer holds their labels to fill in.
        var offer = new ResourceUpgradeButton
        {
            _ButtonObject = button,
            _ResourceIcon = icon.Get<Image>()!,
            _LevelText = level.Label(),
            _PriceText = price.Label(),
        };
        // The inset is only a picture area, so it needs this component to react to clicks.
        var click = new Button();
        click.Clicked += offer.UpgradeCurrentResource;
        button.Components.Add(click);
        return Ui.Area("Quick upgrade", RectLayout.At(1, 0, 226, 96, -34, 208), button)
            .With(offer, new ResourceUpgradeIcon { _NotificationIcon = badge, _Outline = glow });
    }
}
