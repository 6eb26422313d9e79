namespace Fernhallow;

/// <summary>Builds the row of goods at the lower edge of the screen, see <see cref="ResourceBarController"/>.</summary>
internal static class ResourceBar
{
    internal static SceneObject Compose(InGameUIController hud)
    {
        // This first child always stays in the row. New goods fly to it, and their cards are added after it.
        var landing = Ui.Container("Landing", RectLayout.Center(4, 100))
            .With(new ParticleUISpot { Id = ParticleUIKeys.RESOURCE_BAR_TARGET_SPOT_KEY });
        var row = Ui.Row(RectLayout.Fill(), 0, landing);
        var ground = Ui.Container("Ground", RectLayout.Center(0, 0)).With(new Image { Tint = Color.Clear });
        return Ui.Container("Resources", RectLayout.At(0.5f, 0, 1000, 124, 0, 26), ground, row)
            .With(new DebounceGroup(), new ResourceBarController { _ResourceContainer = row },
                new TapToSell { TouchArea = ground }, new SwipeToSell { TouchArea = ground });
    }
}
