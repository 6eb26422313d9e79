namespace Fernhallow;

/// <summary>Puts a place of the stage at a share of the screen's width, for any shape of the screen.</summary>
public sealed class SetXPositionAspectRatioDependant : Component
{
    /// <summary>Distance from the left edge of the screen, in percent of the width.</summary>
    public int screenRange { get; init; }
    public bool UseAbsoluteScale { get; init; }

    /// <summary>Positions of the left and the right edge of the screen in the world.</summary>
    public Vector2 screenSizePoints { get; private set; }

    protected override void OnCreated()
    {
        if (Camera.Main != null) Place(Camera.Main);
    }

    /// <summary>
    /// Places the object if there was no camera before. In a scene that was just loaded, the camera is created after the stage.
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
