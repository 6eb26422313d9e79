namespace Fernhallow;

/// <summary>
/// Sets the horizontal position of an actor's place to a percentage of the screen's width, so that it fits any aspect ratio.
/// </summary>
public sealed class SetXPositionAspectRatioDependant : Component
{
    /// <summary>Distance from the left edge of the screen, in percent of the width.</summary>
    public int screenRange { get; init; }
    public bool UseAbsoluteScale { get; init; }

    /// <summary>Horizontal positions in the world: X of the screen's left edge, and Y of its right edge.</summary>
    public Vector2 screenSizePoints { get; private set; }

    protected override void OnCreated()
    {
        if (Camera.Main != null) Place(Camera.Main);
    }

    /// <summary>
    /// Places the object if there was no camera in <see cref="OnCreated"/>. In a newly loaded scene, the camera is created after this
    /// object.
    /// </summary>
    protected override void OnStarted()
    {
        if (screenSizePoints == default && Camera.Main != null) Place(Camera.Main);
    }

    private void Place(Camera camera)
    {
        var distance = Owner.Transform.WorldDepth - camera.Owner.Transform.WorldDepth;
        screenSizePoints = new Vector2(camera.ToWorld(Vector2.Zero, distance).X, camera.ToWorld(new Vector2(Screen.Size.X, 0), distance).X);
        var (left, percent) = (screenSizePoints.X, (screenSizePoints.Y - screenSizePoints.X) / 100);
        Log.Info("Screen:" + screenSizePoints);
        Log.Info(
            $"One Percent of the screen is:{percent} Final Position: {left} + ({screenRange}+{percent}) = {left + percent * screenRange}");
        Owner.Transform.WorldPosition = Owner.Transform.WorldPosition with { X = left + percent * screenRange };
    }
}
