namespace Fernhallow;

/// <summary>Gives an object one position and scale in wide windows, and another in high ones.</summary>
public sealed class ChangeTransformDependingScreenOrientation : FitsScreen
{
    public float scaleLandscape { get; set; } = 1;
    public float scalePortrait { get; set; } = 1;
    public Vector2 positionLandscape { get; set; }
    public Vector2 positionPortrait { get; set; }

    protected override void Fit()
    {
        Owner.Transform.Scale = new Vector2(IsLandscape ? scaleLandscape : scalePortrait);
        Owner.Transform.Position = IsLandscape ? positionLandscape : positionPortrait;
    }
}
