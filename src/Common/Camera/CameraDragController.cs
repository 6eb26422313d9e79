namespace Fernhallow;

/// <summary>Lets the player drag the village's camera with fingers or the mouse, with damping and inertia.</summary>
public sealed class CameraDragController : Component
{
    private readonly List<Finger> _fingers = [];
    private Vector2 _center;
    private Vector2 remainingDelta;

    public float Sensitivity { get; set; } = 1;

    /// <summary>How fast the camera follows the finger. Higher values are faster; below 0 the camera follows at once.</summary>
    public float Damping { get; set; } = -1;

    /// <summary>Fraction of the movement that continues after the finger is lifted, from 0 to 1.</summary>
    public float Inertia { get; set; }

    public Vector2 DefaultPosition { get; set; }

    public CameraRig? VirtualCamera { get; set; }

    public bool CanBeMoved { get; set; } = true;

    /// <summary>
    /// Lets a finger drag the map until it is lifted, even if it went down on the UI. While any finger is added, only added fingers drag
    /// the map. Otherwise, all fingers that went down outside of the UI drag it.
    /// </summary>
    public void AddFinger(Finger finger)
    {
        if (!_fingers.Contains(finger)) _fingers.Add(finger);
        _center = Center;
    }

    public void RemoveFinger(Finger finger)
    {
        if (_fingers.Remove(finger)) _center = Center;
    }

    /// <summary>Cancels the current drag, including its inertia.</summary>
    public void RemoveAllFingers()
    {
        _fingers.Clear();
        remainingDelta = Vector2.Zero;
    }

    /// <summary>Moves the camera smoothly back to <see cref="DefaultPosition"/>.</summary>
    public void ResetRotation()
    {
        if (VirtualCamera != null) remainingDelta = DefaultPosition - VirtualCamera.Position;
    }

    /// <summary>
    /// Moves the camera smoothly to the centre of all selected objects of the world. If no object is selected, the camera stays.
    /// </summary>
    public void MoveToSelection()
    {
        if (VirtualCamera == null) return;
        var selected = Scenes.FindAll<SnuvelSelectByFinger>().Select(static s => s.Selected).Append(EventSystem.Selected)
            .OfType<SceneObject>().Where(static s => s.Alive() && !s.Transform.IsRect).Distinct().ToList();
        if (selected.Count == 0) return;
        var middle = selected.Aggregate(Vector2.Zero, static (sum, s) => sum + s.Transform.WorldPosition) / selected.Count;
        remainingDelta = middle - VirtualCamera.Position;
    }

    protected override void OnDisabled() => RemoveAllFingers();

    protected override void OnLateFrame()
    {
        var pan = _fingers.Count > 0 ? MeasureMovement() : Gestures.Pan;
        if (!CanBeMoved || VirtualCamera == null || CameraRef.Instance.MainCamera is not { } camera) return;
        if (pan != Vector2.Zero) remainingDelta -= (camera.ToWorld(pan) - camera.ToWorld(Vector2.Zero)) * Sensitivity;
        if (remainingDelta.LengthSquared() < 1e-10f) return;
        var factor = Damping < 0 ? 1 : Math.Clamp(1 - MathF.Exp(-Damping * Time.UnscaledDelta), 0, 1);
        var next = remainingDelta * (1 - factor);
        // The position is limited to the map before the movement is added. Otherwise a drag beyond the edge would add up, and the player
        // would have to drag back just as far before the camera moves.
        VirtualCamera.Position = VirtualCamera.ClampPosition(VirtualCamera.Position) + remainingDelta - next;
        if (Fingers.Count == 0 && Inertia > 0 && Damping > 0) next += (remainingDelta - next) * Math.Clamp(Inertia, 0, 1);
        remainingDelta = next;
    }

    private Vector2 Center => _fingers.Count == 0 ? default
        : _fingers.Aggregate(Vector2.Zero, static (sum, finger) => sum + finger.Position) / _fingers.Count;

    /// <summary>Returns how far the centre of the added fingers has moved since the last frame, in pixels of the screen.</summary>
    private Vector2 MeasureMovement()
    {
        var before = _center;
        var isFewer = _fingers.RemoveAll(static finger => !Fingers.Down.Contains(finger)) > 0;
        _center = Center;
        return isFewer ? Vector2.Zero : _center - before;
    }
}
