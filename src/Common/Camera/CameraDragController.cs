namespace Fernhallow;

/// <summary>Lets fingers and mouse drag the village, with a little weight behind it.</summary>
public sealed class CameraDragController : Component
{
    private readonly List<Finger> _fingers = [];
    private Vector2 _center;
    private Vector2 remainingDelta;

    public float Sensitivity { get; set; } = 1;

    /// <summary>How fast the map catches up with the finger; below 0 at once.</summary>
    public float Damping { get; set; } = -1;

    /// <summary>Share of the movement that goes on after the finger is lifted.</summary>
    public float Inertia { get; set; }

    public Vector2 DefaultPosition { get; set; }

    public CameraRig? VirtualCamera { get; set; }

    public bool CanBeMoved { get; set; } = true;

    /// <summary>
    /// Lets a finger pull the map wherever it came down, until it is lifted. Without any, all those pull that came down beside the UI.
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

    /// <summary>Forgets a drag that has begun: nothing of it moves the map any more.</summary>
    public void RemoveAllFingers()
    {
        _fingers.Clear();
        remainingDelta = Vector2.Zero;
    }

    /// <summary>Glides back to the home position.</summary>
    public void ResetRotation()
    {
        if (VirtualCamera != null) remainingDelta = DefaultPosition - VirtualCamera.Position;
    }

    /// <summary>Glides to the middle of what is selected in the world; stays when there is nothing.</summary>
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
        // From where the camera really stands: at the edge of the map the wish must not run ahead of it.
        VirtualCamera.Position = VirtualCamera.ClampPosition(VirtualCamera.Position) + remainingDelta - next;
        if (Fingers.Count == 0 && Inertia > 0 && Damping > 0) next += (remainingDelta - next) * Math.Clamp(Inertia, 0, 1);
        remainingDelta = next;
    }

    private Vector2 Center => _fingers.Count == 0 ? default
        : _fingers.Aggregate(Vector2.Zero, static (sum, finger) => sum + finger.Position) / _fingers.Count;

    /// <summary>How far those that were added have gone since the last frame.</summary>
    private Vector2 MeasureMovement()
    {
        var before = _center;
        var isFewer = _fingers.RemoveAll(static finger => !Fingers.Down.Contains(finger)) > 0;
        _center = Center;
        return isFewer ? Vector2.Zero : _center - before;
    }
}
