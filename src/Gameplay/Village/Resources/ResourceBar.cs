namespace Fernhallow;

/// <summary>The row at the lower edge of the screen to which resources fly.</summary>
internal static class ResourceBar
{
    internal static SceneObject Compose(InGameUIController hud)
    {
        // The first one never leaves: from it the bar grows, and to it everything flies.
        var landing = Ui.Container("Landing", RectLayout.Center(4, 100))
            .With(new ParticleUISpot { Id = ParticleUIKeys.RESOURCE_BAR_TARGET_SPOT_KEY });
        var row = Ui.Row(RectLayout.Fill(), 0, landing);
        var ground = Ui.Container("Ground", RectLayout.Center(0, 0)).With(new Image { Tint = Color.Clear });
        return Ui.Container("Resources", RectLayout.At(0.5f, 0, 1000, 124, 0, 26), ground, row)
            .With(new DebounceGroup(), new ResourceBarController { _ResourceContainer = row },
                new TapToSell { TouchArea = ground }, new SwipeToSell { TouchArea = ground });
    }
}
