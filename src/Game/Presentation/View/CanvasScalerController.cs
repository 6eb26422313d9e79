namespace Fernhallow.Presentation;

/// <summary>At a width to height of the screen, how much the canvas keeps its height: 0 keeps the width, 1 the height.</summary>
public readonly record struct CanvasScalerLimit(float aspectLimit, float matchValue);

/// <summary>Fits the canvas of the same object to narrow and wide windows, so that nothing on it is cut off.</summary>
public sealed class CanvasScalerController : Component
{
    private float _lastAspect;

    /// <summary>For this shape and narrower ones.</summary>
    public CanvasScalerLimit minLimit { get; set; } = new(1.4f, 0.15f);

    /// <summary>For this shape and wider ones; between both the value is mixed.</summary>
    public CanvasScalerLimit maxLimit { get; set; } = new(2, 0.8f);

    protected override void OnEnabled() => Fit();

    protected override void OnFrame() => Fit();

    private void Fit()
    {
        var aspect = Screen.Size.X / Screen.Size.Y;
        if (aspect == _lastAspect) return;
        _lastAspect = aspect;
        var way = Math.Clamp((aspect - minLimit.aspectLimit) / (maxLimit.aspectLimit - minLimit.aspectLimit), 0, 1);
        Require<Canvas>().Match = float.Lerp(minLimit.matchValue, maxLimit.matchValue, way);
    }
}
