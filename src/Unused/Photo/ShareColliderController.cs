namespace Fernhallow;

/// <summary>Turns taps on an object off while the player takes a photo.</summary>
public sealed class ShareColliderController : Component
{
    public TapArea? _Collider { get; set; }

    protected override void OnStarted() =>
        Listen(() => ScreenshotUI.OnScreenshotEvent += OnScreenshotEvent, () => ScreenshotUI.OnScreenshotEvent -= OnScreenshotEvent);

    private void OnScreenshotEvent(bool isActive)
    {
        _Collider ??= Owner.Get<TapArea>();
        _Collider?.Enabled = !isActive;
    }
}
