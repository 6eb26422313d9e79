namespace Fernhallow;

/// <summary>Lets the player zoom the village with two fingers or the mouse wheel.</summary>
public sealed class CameraPinchZoom : Component
{
    public CameraRig? Camera { get; set; }

    /// <summary>Number of fingers outside of the UI that a pinch must have; 0 for any number. The wheel works without fingers.</summary>
    public int RequiredFingerCount { get; set; }

    /// <summary>Fraction by which one notch of the wheel changes the zoom. Touchpads send parts of a notch.</summary>
    public float WheelSensitivity { get; set; }

    /// <summary>Zoom after the player's last pinch or turn of the wheel. Scripted zooms don't change this value.</summary>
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
        // Starts from the visible zoom. After a scripted zoom the view would otherwise jump back.
        Zoom = Camera.OrthographicSize * ratio;
        if (ZoomClamp) Zoom = Math.Clamp(Zoom, ZoomMin, ZoomMax);
        SetZoom(Zoom);
        // Keeps the point of the world between the fingers in its place on the screen.
        Camera.Position += held - view.ToWorld(Gestures.ZoomCenter);
    }
}
