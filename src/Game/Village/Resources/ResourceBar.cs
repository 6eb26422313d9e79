namespace Fernhallow.Village;

/// <summary>The row at the lower edge of the screen to which resources fly.</summary>
internal static class ResourceBar
{
    internal static SceneObject Compose(InGameUIController hud)
    {
        // The first one never leaves: from it the bar grows, and to it everything flies.
        var landing = Ui.Area("Landing", RectLayout.Center(4, 100))
            .With(new ParticleUISpot { Id = ParticleUIKeys.RESOURCE_BAR_TARGET_SPOT_KEY });
        var row = Ui.Row(RectLayout.Fill(), 0, landing).With(new AlikeRow());
        var hint = DialoguesTutorial.Compose();
        hint.Get<Group>()!.BlocksTouches = false; // the village goes on behind it
        return Ui.Area("Resources", RectLayout.At(0.5f, 0, 1000, 124, 0, 26), row, Ui.Area("Above", RectLayout.Fill(bottom: 96), hint))
            .With(new ResourceBarController { _ResourceContainer = row, Hint = hint.Get<DialoguesTutorial>()! });
    }
}
