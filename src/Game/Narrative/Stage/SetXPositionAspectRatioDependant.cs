namespace Fernhallow.Narrative;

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
        if (Camera.Main is not { } camera) return;
        screenSizePoints = new Vector2(camera.ToWorld(Vector2.Zero).X, camera.ToWorld(new Vector2(Screen.Size.X, 0)).X);
        var (left, percent) = (screenSizePoints.X, (screenSizePoints.Y - screenSizePoints.X) / 100);
        Log.Info("Screen:" + screenSizePoints);
        Log.Info($"One Percent of the screen is:{percent} Final Position: {left} + ({screenRange}+{percent}) = {left + percent * screenRange}");
        Owner.Transform.WorldPosition = Owner.Transform.WorldPosition with { X = left + percent * screenRange };
    }
}
