namespace Fernhallow;

/// <summary>Gives the canvas of the same object more room at the sides in very wide windows.</summary>
public sealed class CanvasResolution : FitsScreen
{
    private const float WideAspect = 2;

    /// <summary>Holds what has to stay in reach.</summary>
    public SceneObject? uiContainer { get; set; }

    protected override void Fit()
    {
        var isWide = Screen.Size.X / Screen.Size.Y > WideAspect;
        Require<Canvas>().ReferenceSize = isWide ? new Vector2(2532, 1170) : new Vector2(1920, 1080);
        if (uiContainer.Alive()) uiContainer.Transform.Size = uiContainer.Transform.Size with { X = isWide ? 2300 : 1920 };
    }
}
