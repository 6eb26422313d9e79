namespace Fernhallow;

/// <summary>Stands in a scene that may be entered under the covered screen, and lifts the cover.</summary>
public sealed class OverlayFadeOut : Component
{
    public float Seconds { get; init; } = 1;

    protected override void OnStarted()
    {
        var effects = ScreenEffectsManager.Instance;
        if (effects.overlayImage.Tint.A > 0) effects.OverlayFadeTo(0, Seconds);
    }
}
