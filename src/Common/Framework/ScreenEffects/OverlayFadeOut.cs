namespace Fernhallow;

/// <summary>Fades out the overlay when the scene starts, for scenes that may be entered while the screen is covered.</summary>
public sealed class OverlayFadeOut : Component
{
    public float Seconds { get; init; } = 1;

    protected override void OnStarted()
    {
        var effects = ScreenEffectsManager.Instance;
        if (effects.overlayImage.Tint.A > 0) effects.OverlayFadeTo(0, Seconds);
    }
}
