namespace Fernhallow;

/// <summary>
/// The scaling of a canvas at one aspect ratio of the screen. With a match value of 0 the canvas keeps its width, with 1 its height.
/// </summary>
public readonly record struct CanvasScalerLimit(float aspectLimit, float matchValue);

/// <summary>
/// The scaling of a canvas for all aspect ratios of the screen. Between the two limits, the match value is interpolated. Beyond them, it
/// stays constant.
/// </summary>
public readonly record struct CanvasScalerConfig(CanvasScalerLimit minLimit, CanvasScalerLimit maxLimit)
{
    public float MatchAt(float aspect)
    {
        var (from, to) = (minLimit.aspectLimit, maxLimit.aspectLimit);
        var progress = from == to ? 0 : Math.Clamp((aspect - from) / (to - from), 0, 1);
        return float.Lerp(minLimit.matchValue, maxLimit.matchValue, progress);
    }
}
