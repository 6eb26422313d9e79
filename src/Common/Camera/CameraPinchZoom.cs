namespace Fernhallow;

/// <summary>Lets the player zoom the village with two fingers or the mouse wheel.</summary>
public sealed class CameraPinchZoom : Component
{
    /// <summary>Rate per second at which the view follows the wheel. A notch takes about 0.15 seconds.</summary>
    private const float WheelRate = 20;

    /// <summary>Part of a notch that is too small to be seen.</summary>
    private const float SmallestTurn = 0.01f;

    private float _notches; // turns of the wheel that the view has yet to follow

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

    /// <summary>
    /// Half the width that the player can always see at the furthest zoom, in world units. In a window that is much higher than wide, this
    /// allows a larger zoom than <see cref="ZoomMax"/>.
    /// </summary>
    public float NarrowestHalfWidth { get; set; }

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

    protected override void OnDisabled() => _notches = 0;

    protected override void OnLateFrame()
    {
        var ratio = (HasRequiredFingers ? Gestures.Pinch : 1) * FollowWheel();
        if (!_CanBeZoomed || Camera == null) _notches = 0;
        else if (ratio != 1) ZoomBy(ratio, Camera);
    }

    /// <summary>Spreads the notches of the wheel over several frames.</summary>
    /// <returns>Factor for the zoom in this frame.</returns>
    private float FollowWheel()
    {
        var notches = _notches + Gestures.Wheel;
        _notches = notches * MathF.Exp(-WheelRate * Time.UnscaledDelta);
        if (MathF.Abs(_notches) < SmallestTurn) _notches = 0;
        var turn = notches - _notches;
        return MathF.Pow(1 - MathF.Sign(turn) * WheelSensitivity, MathF.Abs(turn));
    }

    private void ZoomBy(float ratio, CameraRig rig)
    {
        var view = CameraRef.Instance.MainCamera;
        var held = view.ToWorld(Gestures.ZoomCenter);
        // Starts from the visible zoom. After a scripted zoom the view would otherwise jump back, and in a very wide window, which shows
        // less than the rig's zoom, the first notches would have no effect.
        var wanted = view.OrthographicSize * ratio;
        Zoom = MathF.Min(wanted, rig.LargestSize);
        var narrowest = NarrowestHalfWidth * view.HalfView.Y / view.HalfView.X;
        if (ZoomClamp) Zoom = Math.Clamp(Zoom, ZoomMin, MathF.Max(ZoomMax, narrowest));
        if (Zoom != wanted) _notches = 0; // otherwise, notches in the other direction would first have to make up for the rest
        SetZoom(Zoom);
        // Keeps the point of the world between the fingers in its place on the screen.
        rig.Position = rig.ClampPosition(rig.Position) + held - view.ToWorld(Gestures.ZoomCenter);
    }
}
