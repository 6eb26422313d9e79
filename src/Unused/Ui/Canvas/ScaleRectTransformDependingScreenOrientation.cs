namespace Fernhallow;

/// <summary>Gives a UI object one scale in wide windows, and another in high ones.</summary>
public sealed class ScaleRectTransformDependingScreenOrientation : FitsScreen
{
    public float scaleLandscape { get; set; } = 1;
    public float scalePortrait { get; set; } = 1;

    protected override void Fit() => Owner.Transform.Scale = new Vector2(IsLandscape ? scaleLandscape : scalePortrait);
}
