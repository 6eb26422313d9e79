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
    /// <summary>An edge of the view.</summary>
    public enum Side
    {
        Top,
        Left,
        Right,
        Bottom,
    }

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

    /// <summary>What may be seen right before the camera.</summary>
    public RectF backMoveBounds { get; set; }

    /// <summary>What may be seen of that plane.</summary>
    public RectF frontMoveBounds { get; set; }

    public bool HasSetBounds => frontMoveBounds is { Width: > 0, Height: > 0 };

    /// <summary>Takes over where a camera stands, and how it sees.</summary>
    public void SetDefaultSettings(Camera camera)
    {
        var place = camera.Owner.Transform;
        (position, depth, rotation) = (place.WorldPosition, place.WorldDepth, new Vector3(0, 0, place.WorldAngle));
        (cullingMask, fov, nearClipPlane, farClipPlane) = (camera.VisibleLayers, camera.FieldOfView, camera.Near, camera.Far);
    }

    /// <summary>Makes one edge of what a camera sees now the edge of what may be seen; at first all of them.</summary>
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

    /// <summary>What a camera sees right before it, and of the plane.</summary>
    public void ComputeBounds(Camera camera, out RectF backBounds, out RectF frontBounds)
    {
        var middle = camera.Owner.Transform.WorldPosition;
        var (back, front) = (HalfView(camera, camera.Near), HalfView(camera));
        (backBounds, frontBounds) = (new RectF(middle - back, middle + back), new RectF(middle - front, middle + front));
    }

    /// <summary>Half of what the camera sees of the plane.</summary>
    public Vector2 HalfView(Camera camera) => HalfView(camera, boundsPlaneDepth - camera.Owner.Transform.WorldDepth);

    private static Vector2 HalfView(Camera camera, float distance)
    {
        var height = camera.OrthographicSizeAt(distance);
        return new Vector2(height * camera.PixelRect.Width / Math.Max(1, camera.PixelRect.Height), height);
    }

    /// <summary>The nearest position from which nothing beyond the bounds is seen.</summary>
    public Vector2 GetClampedPosition(Vector2 wish, Vector2 halfView) =>
        HasSetBounds ? CameraRig.ClampToBounds(wish, halfView, frontMoveBounds) : wish;
}
