namespace Fernhallow;

/// <summary>Makes the canvas on the same object wider in very wide windows.</summary>
public sealed class CanvasResolution : FitsScreen
{
    private const float WideAspect = 2;

    /// <summary>Container for elements that should not be too far from the centre of the screen. It grows less than the canvas.</summary>
    public SceneObject? uiContainer { get; set; }

    protected override void Fit()
    {
        var isWide = Screen.Size.X / Screen.Size.Y > WideAspect;
        Require<Canvas>().ReferenceSize = isWide ? new Vector2(2532, 1170) : new Vector2(1920, 1080);
        if (uiContainer.Alive()) uiContainer.Transform.Size = uiContainer.Transform.Size with { X = isWide ? 2300 : 1920 };
    }
}
