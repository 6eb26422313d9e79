namespace Fernhallow;

/// <summary>Keeps an object of the world at a point of the screen, such as a corner.</summary>
public sealed class AnchorTransform : FitsScreen
{
    /// <summary>Point of the screen, from (0, 0) at the bottom left to (1, 1) at the top right.</summary>
    public Vector2 targetViewportPoint { get; set; }

    public Vector2 offset { get; set; }
    public bool setHorizontalPosition { get; set; }
    public bool setVerticalPosition { get; set; }

    /// <summary>Camera that shows the object. If it is null, the main camera is used.</summary>
    public Camera? _camera { get; set; }

    protected override void Fit()
    {
        if ((_camera ??= Camera.Main) is not { } camera) return;
        var (now, point) = (Owner.Transform.WorldPosition, camera.ViewportToWorld(targetViewportPoint) + offset);
        Owner.Transform.WorldPosition = new Vector2(setHorizontalPosition ? point.X : now.X, setVerticalPosition ? point.Y : now.Y);
    }
}
