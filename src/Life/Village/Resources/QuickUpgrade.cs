/*
 * Lays out the button with a blank icon and empty texts, then hands these same objects to a
 * ResourceUpgradeButton, whose UpgradeCurrentResource answers the click.
 */
namespace Fernhallow;

/// <summary>The cheapest upgrade, as a button over the store's.</summary>
internal static class QuickUpgrade
{
    internal static SceneObject Compose(InGameUIController hud)
    {
        var icon = Ui.Picture(default(Picture), RectLayout.At(0, 0.5f, 62, 62, 12, 4));
        var level = Ui.Text("", RectLayout.At(0, 1, 100, 30, 84, -10), 20, align: TextAlign.Left);
        var price = Ui.Text("", RectLayout.At(0, 0, 104, 34, 114, 12), 24, FontWeight.ExtraBold, TextAlign.Left);
        var button = Ui.Inset(RectLayout.Fill(),
            icon,
            level,
            Ui.Picture("icon-coin", RectLayout.At(0, 0, 32, 32, 80, 13)),
            price,
            Ui.Picture("icon-upgrade", RectLayout.At(1, 1, 42, 42, -12, -7)));
        // With a rate of 0 nothing streams; sparks come 18 to a burst. One that rises at 120 turns
        // after about 0.46 seconds under the pull of 260.
        var sparks = new ParticleEmitter
        {
            Picture = Pictures.Get("fx-spark"),
            Rate = 0,
            BurstCount = 18,
            Area = new Vector2(70, 26),
            Speed = (120, 330),
            Life = (0.4f, 0.9f),
            Width = (22, 44),
            Pull = new Vector2(0, -260),
        };
        var offer = new ResourceUpgradeButton
        {
            _ButtonObject = button,
            _ResourceIcon = icon.Get<Image>()!,
            _LevelText = level.Label(),
            _PriceText = price.Label(),
            _ParticleImage = sparks,
        };
        // Added only now: the handler belongs to the offer, which needs the button first.
        var click = new Button { IsQuiet = true, BuysOnce = true };
        click.Clicked += offer.UpgradeCurrentResource;
        button.Components.Add(click);
        var burst = Ui.Area("Sparks", RectLayout.Center(4, 4)).With(sparks);
        // Offer and sparks stay outside the button, so switching that off leaves both running.
        return Ui.Area("Quick upgrade", RectLayout.At(1, 0, 226, 96, -34, 208), button, burst).With(offer);
    }
}
