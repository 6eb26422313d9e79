namespace Fernhallow;

/// <summary>
/// Places an object that one camera shows in front of an object that another camera shows, for example a star of the world in front of a
/// button of the UI.
/// </summary>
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
