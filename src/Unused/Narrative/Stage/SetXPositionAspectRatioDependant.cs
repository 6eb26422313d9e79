namespace Fernhallow;

/// <summary>Puts a point of the stage at a part of the screen's width, whatever its shape.</summary>
public sealed class SetXPositionAspectRatioDependant : Component
{
    /// <summary>Hundredths of the width from the left edge.</summary>
    public int screenRange { get; init; }
    public bool UseAbsoluteScale { get; init; }

    /// <summary>Where the left and the right edge of the screen lie in the world.</summary>
    public Vector2 screenSizePoints { get; private set; }

    protected override void OnCreated()
    {
        if (Camera.Main != null) Place(Camera.Main);
    }

    /// <summary>In a scene that has just been loaded the camera wakes up after the stage.</summary>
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
