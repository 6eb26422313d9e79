namespace Fernhallow;

/// <summary>Places an object in front of another one that a different camera shows, such as a star in front of a button.</summary>
public sealed class TranslateCameraPosition : FitsScreen
{
    public SceneObject? fromTransformReference { get; set; }
    public Camera? fromCamera { get; set; }
    public Camera? toCamera { get; set; }

    protected override void Fit()
    {
        if (!fromTransformReference.Alive() || !fromCamera.Alive() || !toCamera.Alive()) return;
        Owner.Transform.WorldPosition = toCamera.ToWorld(fromCamera.ToScreen(fromTransformReference.Transform.WorldPosition));
    }
}
