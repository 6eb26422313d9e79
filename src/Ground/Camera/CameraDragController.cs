namespace Fernhallow;

/// <summary>Lets fingers and mouse drag the village, with a little weight behind it.</summary>
public sealed class CameraDragController : Component
{
    private Vector2 remainingDelta;

    public float Sensitivity { get; set; } = 1;

    /// <summary>How fast the map catches up with the finger; below 0 at once.</summary>
    public float Damping { get; set; } = -1;

    /// <summary>Share of the movement that goes on after the finger is lifted.</summary>
    public float Inertia { get; set; }

    public Vector2 DefaultPosition { get; set; }

    public CameraRig? VirtualCamera { get; set; }

    public bool CanBeMoved { get; set; } = true;

    /// <summary>Forgets a drag that has begun: nothing of it moves the map any more.</summary>
    public void RemoveAllFingers() => remainingDelta = Vector2.Zero;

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

    protected override void OnDisabled() => remainingDelta = Vector2.Zero;

    protected override void OnLateFrame()
    {
        if (!CanBeMoved || VirtualCamera == null || CameraRef.Instance.MainCamera is not { } camera) return;
        var pan = Gestures.Pan;
        if (pan != Vector2.Zero) remainingDelta -= (camera.ToWorld(pan) - camera.ToWorld(Vector2.Zero)) * Sensitivity;
        if (remainingDelta.LengthSquared() < 1e-10f) return;
        var factor = Damping < 0 ? 1 : Math.Clamp(1 - MathF.Exp(-Damping * Time.UnscaledDelta), 0, 1);
        var next = remainingDelta * (1 - factor);
        // From where the camera really stands: at the edge of the map the wish must not run ahead of it.
        VirtualCamera.Position = VirtualCamera.StandFor(VirtualCamera.Position) + remainingDelta - next;
        if (Fingers.Count == 0 && Inertia > 0 && Damping > 0) next += (remainingDelta - next) * Math.Clamp(Inertia, 0, 1);
        remainingDelta = next;
    }
}
