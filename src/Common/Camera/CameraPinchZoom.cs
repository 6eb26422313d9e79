namespace Fernhallow;

/// <summary>Zooms the village with two fingers or the wheel.</summary>
public sealed class CameraPinchZoom : Component
{
    public CameraRig? Camera { get; set; }

    /// <summary>Only so many fingers beside the UI zoom; 0 for any number. The wheel needs none.</summary>
    public int RequiredFingerCount { get; set; }

    /// <summary>The part of the lens that a notch of the wheel changes. Touchpads send many small parts of one.</summary>
    public float WheelSensitivity { get; set; }

    /// <summary>The player's own zoom; scripted zooms change the lens but not this.</summary>
    public float Zoom { get; set; } = 50;

    public bool ZoomClamp { get; set; }
    public float ZoomMin { get; set; } = 10;
    public float ZoomMax { get; set; } = 60;

    private bool _CanBeZoomed = true;

    public void SetZoom(float current)
    {
        if (Camera != null) Camera.OrthographicSize = current;
    }

    public void EnableZoom(bool isEnabled) => _CanBeZoomed = isEnabled;

    private bool HasRequiredFingers =>
        RequiredFingerCount == 0 || Fingers.Down.Count(static finger => !finger.StartedOverUI) == RequiredFingerCount;

    protected override void OnStarted()
    {
        if (Camera == null) return;
        Zoom = Camera.OrthographicSize;
        SetZoom(Zoom);
    }

    protected override void OnLateFrame()
    {
        if (!_CanBeZoomed || Camera == null) return;
        var notches = Gestures.Wheel;
        var ratio = (HasRequiredFingers ? Gestures.Pinch : 1) * MathF.Pow(1 - MathF.Sign(notches) * WheelSensitivity, MathF.Abs(notches));
        if (ratio == 1) return;
        var view = CameraRef.Instance.MainCamera;
        var held = view.ToWorld(Gestures.ZoomCenter);
        // From what the player sees: after a scripted zoom the view must not jump back first.
        Zoom = Camera.OrthographicSize * ratio;
        if (ZoomClamp) Zoom = Math.Clamp(Zoom, ZoomMin, ZoomMax);
        SetZoom(Zoom);
        // What lies under the fingers stays there.
        Camera.Position += held - view.ToWorld(Gestures.ZoomCenter);
    }
}
