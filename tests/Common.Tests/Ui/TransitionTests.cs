/*
 * Checks how TransitionController covers and uncovers the screen, in which order it reports this,
 * and when it blocks input. The constructor puts the controller into a game without a screen and
 * lets its two events write to _events. The callbacks of the tests write to the same list, so one
 * string shows the order of everything that happened. The last test looks at rendered pixels
 * instead.
 */
namespace Fernhallow.Tests;

public sealed class TransitionTests : IDisposable
{
    private readonly HeadlessGame _game = new();
    private readonly TransitionController _fades = new();
    private readonly List<string> _events = [];

    public TransitionTests()
    {
        _game.Spawn(new SceneObject("services") { Components = { new Zelt { transitionManager = _fades }, _fades } });
        _fades.EndFadeIn += () => _events.Add("covered");
        _fades.EndFadeOut += () => _events.Add("shown");
    }

    public void Dispose() => _game.Dispose();

    [Fact]
    public void Input_is_disabled_from_the_start_of_a_fade_until_the_screen_is_visible_again()
    {
        // The second fade starts inside the callback of the first, so input must stay disabled
        // across the change. The event of a fade comes before its callback, as the expected order
        // shows.
        _fades.FadeIn(3, () =>
        {
            _events.Add("change");
            _fades.FadeOut(0.5f, () => _events.Add("end"));
        });
        _game.Run(0.3f);
        Assert.InRange(_fades.fadeValue, 0.6f, 0.8f);
        Assert.False(EventSystem.Enabled);
        _game.Run(0.3f);
        Assert.False(EventSystem.Enabled);
        _game.Run(0.5f);
        Assert.Equal("covered change shown end", string.Join(' ', _events));
        Assert.Equal(0, _fades.FadeMaterial.Covered);
        Assert.True(EventSystem.Enabled);
    }

    [Fact]
    public void A_new_fade_cancels_the_old_fade_and_its_callback()
    {
        // Covers the screen at once and without an event, which is why "covered" appears only once
        // in the first comparison.
        _fades.ForceTransition();
        _fades.FadeOut(0.5f, () => _events.Add("never"));
        _game.Run(0.2f);
        _fades.FadeIn(1, () => _events.Add("end"));
        Assert.False(EventSystem.Enabled); // input stays disabled between the two fades
        _game.Run(0.5f);
        Assert.Equal(("covered end", true), (string.Join(' ', _events), EventSystem.Enabled));
        // The screen is already covered, so this fade ends within 0.1 s, but it must still raise
        // its event and call its callback.
        _fades.FadeIn(1, () => _events.Add("already"));
        _game.Run(0.1f);
        Assert.Equal("covered end covered already", string.Join(' ', _events));
    }

    [Fact]
    public void Input_is_enabled_again_when_a_fade_fails_or_its_object_is_destroyed()
    {
        _game.Expect("broken");
        // The exception comes from the callback at the end of the fade. It is logged as an
        // expected error and must not leave input disabled.
        _fades.FadeIn(1, () => throw new InvalidOperationException("broken"));
        _game.Run(0.6f);
        Assert.True(EventSystem.Enabled);
        _fades.FadeOut(1);
        _game.Run(0.1f);
        Assert.False(EventSystem.Enabled);
        // Destroys the object in the middle of a fade, so no end of the fade can enable input any
        // more.
        _fades.Owner.Destroy();
        _game.Step();
        Assert.True(EventSystem.Enabled);
    }

    [Fact]
    public void Halfway_through_a_transition_its_texture_decides_which_parts_of_the_screen_are_hidden()
    {
        GameSetup.RegisterContent();
        _game.Spawn(new SceneObject("ground") { Components = { new Camera { Background = Color.White } } });
        // The camera fade draws with the material of the controller, so changes to the controller
        // show up in the screenshots.
        _game.Spawn(new SceneObject("fade") { Components = { new CameraFade { fadeMaterial = _fades.FadeMaterial } } });
        (_fades.TransitionTexture, _fades.TransitionColor) = (Sprites.Get("overlay-wipe"), Color.Black);
        // At one half, the texture hides the upper left place and leaves the lower right one
        // white. Negative swaps the two.
        _fades.FadeMaterial.Covered = 0.5f;
        using (var half = _game.TakeScreenshot().PeekPixels())
            Assert.True(half.GetPixelColor(100, 100).Red < 20 && half.GetPixelColor(1800, 1000).Red > 235);
        _fades.Negative = true;
        using (var half = _game.TakeScreenshot().PeekPixels())
            Assert.True(half.GetPixelColor(100, 100).Red > 235 && half.GetPixelColor(1800, 1000).Red < 20);
        // Negative is still set here, and the place that was dark before must be fully black as
        // well.
        _fades.ForceTransition();
        using (var all = _game.TakeScreenshot().PeekPixels()) Assert.Equal(0, all.GetPixelColor(1800, 1000).Red);
    }
}
