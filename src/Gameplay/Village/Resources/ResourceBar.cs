namespace Fernhallow;

/// <summary>Builds the row of goods at the lower edge of the screen, see <see cref="ResourceBarController"/>.</summary>
internal static class ResourceBar
{
    /// <summary>Width for all cards and for the empty places that keep them where they are.</summary>
    private const float RowWidth = 1250;

    internal static SceneObject Compose(InGameUIController hud)
    {
        // This first child always stays there and takes no space. The cards are added after it.
        var start = Ui.Container("Start", RectLayout.Center(0, 0)).With(new LayoutItem { Ignored = true });
        var glide = new Glide();
        var row = Ui.Row(RectLayout.Center(RowWidth, 124), 0, start);
        row.Get<RowLayout>()!.Glide = glide;
        var landing = Ui.Container("Landing", RectLayout.Center(0, 0))
            .With(new ParticleUISpot { Id = ParticleUIKeys.RESOURCE_BAR_TARGET_SPOT_KEY });
        var ground = Ui.Container("Ground", RectLayout.Center(0, 0)).With(new Image { Tint = Color.Clear });
        // The places of the cards are counted from the middle of the row, and so is the landing place.
        var middle = Ui.Container("Middle", RectLayout.Center(0, 0), landing);
        return Ui.Container("Resources", RectLayout.At(0.5f, 0, 1000, 124, 0, 26), ground, row, middle)
            .With(new DebounceGroup(), new ResourceBarController { _ResourceContainer = row, Glide = glide, LandingSpot = landing },
                new TapToSell { TouchArea = ground }, new SwipeToSell { TouchArea = ground });
    }
}
