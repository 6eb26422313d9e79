/*
 * Assembles a button whose icon, level and price start without content, and an emitter for sparks.
 * References to them go to one ResourceUpgradeButton, whose UpgradeCurrentResource runs on a
 * click, so that component has to exist before the handler is attached.
 */
namespace Fernhallow;

/// <summary>Builds the button for the cheapest upgrade of goods. It lies above the button of the store.</summary>
internal static class QuickUpgrade
{
    internal static SceneObject Compose(InGameUIController hud)
    {
        var icon = Ui.Image(default(Sprite), RectLayout.At(0, 0.5f, 62, 62, 12, 4));
        var level = Ui.Text("", RectLayout.At(0, 1, 100, 30, 84, -10), 20, align: TextAlign.Left);
        var price = Ui.Text("", RectLayout.At(0, 0, 104, 34, 114, 12), 24, FontWeight.ExtraBold, TextAlign.Left);
        var button = Ui.Inset(RectLayout.Fill(),
            icon,
            level,
            Ui.Image("icon-coin", RectLayout.At(0, 0, 32, 32, 80, 13)),
            price,
            Ui.Image("icon-upgrade", RectLayout.At(1, 1, 42, 42, -12, -7)));
        // With Rate at 0 no sparks flow by themselves; they appear only when a burst of 18 is set
        // off.
        var sparks = new ParticleEmitter
        {
            Sprite = Sprites.Get("fx-spark"),
            Rate = 0,
            BurstCount = 18,
            SpawnRadius = new Vector2(70, 26),
            Speed = (120, 330),
            Lifetime = (0.4f, 0.9f),
            Width = (22, 44),
            Acceleration = new Vector2(0, -260),
        };
        var offer = new ResourceUpgradeButton
        {
            _ButtonObject = button,
            _ResourceIcon = icon.Get<Image>()!,
            _LevelText = level.Label(),
            _PriceText = price.Label(),
            _ParticleImage = sparks,
        };
        var click = new Button { IsQuiet = true, IgnoresDoubleClick = true };
        click.Clicked += offer.UpgradeCurrentResource;
        button.Components.Add(click);
        // The emitter sits beside the button and not inside it, so hiding or scaling _ButtonObject
        // doesn't affect the sparks.
        var burst = Ui.Container("Sparks", RectLayout.Center(4, 4)).With(sparks);
        return Ui.Container("Quick upgrade", RectLayout.At(1, 0, 226, 96, -34, 208), button, burst).With(offer);
    }
}
