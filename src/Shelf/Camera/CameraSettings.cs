namespace Fernhallow;

public enum DragAxis
{
    Horizontal,
    Vertical,
    All,
}

/// <summary>Where the camera of a story scene begins and how far it may go.</summary>
public sealed class CameraSettings
{
    public Vector2 position { get; set; }

    /// <summary>Degrees around the three axes. Only a turn around the last one, the view's own, can be seen.</summary>
    public Vector3 rotation { get; set; }

    /// <summary>Depth at which the camera stands.</summary>
    public float depth { get; set; } = -10;
    public uint cullingMask { get; set; } = uint.MaxValue;

    /// <summary>Vertical field of view in degrees.</summary>
    public float fov { get; set; } = 60;
    public float nearClipPlane { get; set; } = 0.3f;
    public float farClipPlane { get; set; } = 1000;

    /// <summary>Depth of the plane that is as wide as the bounds say.</summary>
    public float boundsPlaneDepth { get; set; }
    public float focusTime { get; set; } = 1;
    public EasingCurves.List focusTimeEaseModifier { get; set; }
    public DragAxis draggableAxis { get; set; }

    /// <summary>What may be seen of that plane.</summary>
    public Box frontMoveBounds { get; set; }

    public bool HasSetBounds => frontMoveBounds is { Width: > 0, Height: > 0 };

    /// <summary>Half of what the camera sees of the plane.</summary>
    public Vector2 HalfView(Camera camera)
    {
        var height = camera.LensSizeAt(boundsPlaneDepth - camera.Owner.Transform.WorldDepth);
        return new Vector2(height * camera.Pixels.Width / Math.Max(1, camera.Pixels.Height), height);
    }

    /// <summary>The nearest position from which nothing beyond the bounds is seen.</summary>
    public Vector2 GetClampedPosition(Vector2 wish, Vector2 halfView) =>
        HasSetBounds ? CameraRig.Confine(wish, halfView, frontMoveBounds) : wish;
}
