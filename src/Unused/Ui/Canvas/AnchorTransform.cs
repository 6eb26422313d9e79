namespace Fernhallow;

/// <summary>Puts something of the world at a point of what the camera sees, such as a corner.</summary>
public sealed class AnchorTransform : FitsScreen
{
    /// <summary>From (0, 0), bottom left, to (1, 1).</summary>
    public Vector2 targetViewportPoint { get; set; }

    public Vector2 offset { get; set; }
    public bool setHorizontalPosition { get; set; }
    public bool setVerticalPosition { get; set; }

    /// <summary>The main one unless set.</summary>
    public Camera? _camera { get; set; }

    protected override void Fit()
    {
        if ((_camera ??= Camera.Main) is not { } camera) return;
        var (now, point) = (Owner.Transform.WorldPosition, camera.ViewportToWorld(targetViewportPoint) + offset);
        Owner.Transform.WorldPosition = new Vector2(setHorizontalPosition ? point.X : now.X, setVerticalPosition ? point.Y : now.Y);
    }
}
