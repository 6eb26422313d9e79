namespace Fernhallow;

public enum DragAxis
{
    Horizontal,
    Vertical,
    All,
}

/// <summary>Start position of a story scene's camera, and the limits of its movement.</summary>
public sealed class CameraSettings
{
    /// <summary>An edge of the view.</summary>
    public enum Side
    {
        Top,
        Left,
        Right,
        Bottom,
    }

    public Vector2 position { get; set; }

    /// <summary>Rotation around the three axes in degrees. Only the rotation around the last axis is visible.</summary>
    public Vector3 rotation { get; set; }

    /// <summary>Depth at which the camera stands.</summary>
    public float depth { get; set; } = -10;
    public uint cullingMask { get; set; } = uint.MaxValue;

    /// <summary>Vertical field of view in degrees.</summary>
    public float fov { get; set; } = 60;
    public float nearClipPlane { get; set; } = 0.3f;
    public float farClipPlane { get; set; } = 1000;

    /// <summary>Depth of the plane in which <see cref="frontMoveBounds"/> limits the view.</summary>
    public float boundsPlaneDepth { get; set; }
    public float focusTime { get; set; } = 1;
    public EasingCurves.List focusTimeEaseModifier { get; set; }
    public DragAxis draggableAxis { get; set; }

    /// <summary>Limits of what the camera may show at its near clipping plane.</summary>
    public RectF backMoveBounds { get; set; }

    /// <summary>Limits of what the camera may show in the plane at <see cref="boundsPlaneDepth"/>.</summary>
    public RectF frontMoveBounds { get; set; }

    public bool HasSetBounds => frontMoveBounds is { Width: > 0, Height: > 0 };

    /// <summary>Copies position, rotation and view from a camera.</summary>
    public void SetDefaultSettings(Camera camera)
    {
        var place = camera.Owner.Transform;
        (position, depth, rotation) = (place.WorldPosition, place.WorldDepth, new Vector3(0, 0, place.WorldAngle));
        (cullingMask, fov, nearClipPlane, farClipPlane) = (camera.VisibleLayers, camera.FieldOfView, camera.Near, camera.Far);
    }

    /// <summary>
    /// Moves one edge of the bounds to the edge of what a camera shows now. If there are no bounds yet, all edges are set.
    /// </summary>
    public void SetSideOfBounds(Camera camera, Side side)
    {
        ComputeBounds(camera, out var back, out var front);
        if (!HasSetBounds) (backMoveBounds, frontMoveBounds) = (back, front);
        (backMoveBounds, frontMoveBounds) = (Moved(backMoveBounds, back), Moved(frontMoveBounds, front));

        RectF Moved(RectF bounds, RectF seen) => side switch
        {
            Side.Top => bounds with { Max = bounds.Max with { Y = seen.Max.Y } },
            Side.Left => bounds with { Min = bounds.Min with { X = seen.Min.X } },
            Side.Right => bounds with { Max = bounds.Max with { X = seen.Max.X } },
            _ => bounds with { Min = bounds.Min with { Y = seen.Min.Y } },
        };
    }

    /// <summary>Calculates what a camera shows at its near clipping plane, and in the plane of the bounds.</summary>
    public void ComputeBounds(Camera camera, out RectF backBounds, out RectF frontBounds)
    {
        var middle = camera.Owner.Transform.WorldPosition;
        var (back, front) = (HalfView(camera, camera.Near), HalfView(camera));
        (backBounds, frontBounds) = (new RectF(middle - back, middle + back), new RectF(middle - front, middle + front));
    }

    /// <summary>Half of the width and height that the camera shows in the plane of the bounds.</summary>
    public Vector2 HalfView(Camera camera) => HalfView(camera, boundsPlaneDepth - camera.Owner.Transform.WorldDepth);

    private static Vector2 HalfView(Camera camera, float distance)
    {
        var height = camera.OrthographicSizeAt(distance);
        return new Vector2(height * camera.PixelRect.Width / Math.Max(1, camera.PixelRect.Height), height);
    }

    /// <summary>The position closest to <paramref name="wish"/> at which the camera shows nothing outside the bounds.</summary>
    public Vector2 GetClampedPosition(Vector2 wish, Vector2 halfView) =>
        HasSetBounds ? CameraRig.ClampToBounds(wish, halfView, frontMoveBounds) : wish;
}
