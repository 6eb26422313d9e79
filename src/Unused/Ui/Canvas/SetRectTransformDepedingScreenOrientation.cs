namespace Fernhallow;

/// <summary>Copies offset and size from one rectangle in wide windows, and from another in high ones.</summary>
public sealed class SetRectTransformDepedingScreenOrientation : FitsScreen
{
    public required SceneObject setLandscape { get; init; }
    public required SceneObject setPortraitscape { get; init; }

    protected override void Fit()
    {
        var like = (IsLandscape ? setLandscape : setPortraitscape).Rect;
        Owner.Rect = Owner.Rect with { Offset = like.Offset, Size = like.Size };
    }
}
