/*
 * Tests how a tap finds its selector, and how a shader-like parameter of one image follows the
 * fill of another. Both tests spawn their components into a headless game, which xUnit renews with
 * the class for each test, and step once before they read or tap.
 */
namespace Fernhallow.Tests;

public sealed class WidgetTests : IDisposable
{
    private readonly HeadlessGame _game = new();

    public void Dispose() => _game.Dispose();

    [Fact]
    public void A_tap_is_offered_to_one_selector_after_another_until_one_selects_the_object()
    {
        _game.Spawn(new SceneObject("camera") { Components = { new Camera() } });
        var house = _game.Spawn(
            new SceneObject("house") { Components = { new TapArea { Rect = new RectF(new Vector2(-9), new Vector2(9)) } } });
        // The first selector refuses everything, the second accepts only a "tree", and the third
        // has no condition, so the house falls to the third.
        SnuvelSelectByFinger[] selectors =
            [new() { CanSelect = static _ => false }, new() { CanSelect = static t => t.Name == "tree" }, new()];
        var nothing = 0;
        foreach (var selector in selectors) selector.OnNothingSelected += () => nothing++;
        _game.Spawn(new SceneObject("taps").With([.. selectors, new SnuvelFingerTap { SnuvelSelectsByFinger = selectors }]));
        _game.Step();

        _game.Tap(Vector2.Zero);
        // Each of the two refusals raises OnNothingSelected once; the selector that succeeds
        // doesn't raise it.
        Assert.Equal((2, house), (nothing, selectors[2].Selected));
        Assert.Same(house, EventSystem.Selected);
        // Disabling a selector gives up its selection, also in the EventSystem.
        selectors[2].Enabled = false;
        Assert.Null(selectors[2].Selected);
        Assert.Null(EventSystem.Selected);
    }

    [Fact]
    public void A_parameter_of_one_image_follows_the_fill_amount_of_another()
    {
        var (bar, glow) = (new Image { FillAmount = 0.25f }, new Image { Parameters = new SpriteParameters { { "Glow", 0 } } });
        var follow = new FillImageSpriteChange
        { imageToFill = bar, imageToChange = glow, floatPropertyName = "Glow", minValue = 2, maxValue = 6 };
        var withoutProperty = new FillImageSpriteChange { imageToFill = bar, imageToChange = glow };
        // Has to be announced before the step in which the component without a property name fails
        // to find its parameter and disables itself.
        _game.Expect("No se pudo encontrar");
        _game.Spawn(new SceneObject("canvas") { Components = { new Canvas(), follow, withoutProperty } });
        _game.Step();
        // A fill of 0.25 between 2 and 6 gives 2 + 0.25 * 4 = 3.
        Assert.Equal(3, glow.Parameters!["Glow"]);
        Assert.False(withoutProperty.Enabled);
    }
}
