namespace Fernhallow;

/// <summary>Lets the player drag the village's camera with fingers or the mouse, with damping and inertia.</summary>
public sealed class CameraDragController : Component
{
    /// <summary>
    /// Longest step, in seconds, in which a movement without fingers is calculated. If each frame were one step, the map would glide
    /// differently on slow computers.
    /// </summary>
    private const float LongestStep = 1 / 500f;

    private readonly List<Finger> _fingers = [];
    private Vector2 _center;
    private bool _wasHeld;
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
        var (wasHeld, isHeld) = (_wasHeld || pan != Vector2.Zero, Fingers.Count > 0);
        _wasHeld = isHeld;
        if (!CanBeMoved || VirtualCamera == null || CameraRef.Instance.MainCamera is not { } camera) return;
        remainingDelta -= ToWorld(pan);
        var glides = !wasHeld && !isHeld && Inertia > 0 && Damping > 0;
        var steps = glides ? MathF.Ceiling(Time.UnscaledDelta / LongestStep) : 1;
        for (var i = 0; i < steps && remainingDelta.LengthSquared() > 1e-8f; i++)
            Move(VirtualCamera, Time.UnscaledDelta / steps, glides ? Math.Clamp(Inertia, 0, 1) : 0);
        // Inertia makes each movement longer. The rest of the drag is reduced by the same factor, so that only a flick carries the map
        // further than the finger.
        if (wasHeld && !isHeld && Inertia > 0 && Damping > 0)
            remainingDelta = remainingDelta * (1 - Math.Clamp(Inertia, 0, 1)) - ToWorld(Gestures.Flick) / Damping;

        Vector2 ToWorld(Vector2 pixels) => (camera.ToWorld(pixels) - camera.ToWorld(Vector2.Zero)) * Sensitivity;
    }

    private void Move(CameraRig rig, float seconds, float inertia)
    {
        var factor = Damping < 0 ? 1 : Math.Clamp(1 - MathF.Exp(-Damping * seconds), 0, 1);
        var next = remainingDelta * (1 - factor);
        // The position is limited to the map before the movement is added. Otherwise a drag beyond the edge would add up, and the player
        // would have to drag back just as far before the camera moves.
        rig.Position = rig.ClampPosition(rig.Position) + remainingDelta - next;
        remainingDelta = next + (remainingDelta - next) * inertia;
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
