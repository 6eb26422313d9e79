namespace Fernhallow;

/// <summary>Puts something seen by one camera where another camera shows a thing, such as a star over a button.</summary>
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
