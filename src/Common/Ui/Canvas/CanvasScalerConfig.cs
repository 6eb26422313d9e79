namespace Fernhallow;

/// <summary>At a width to height of the screen, how much the canvas keeps its height: 0 keeps the width, 1 the height.</summary>
public readonly record struct CanvasScalerLimit(float aspectLimit, float matchValue);

/// <summary>What holds for this shape and narrower ones, and for that one and wider ones. Between both it is mixed.</summary>
public readonly record struct CanvasScalerConfig(CanvasScalerLimit minLimit, CanvasScalerLimit maxLimit)
{
    public float MatchAt(float aspect)
    {
        var (from, to) = (minLimit.aspectLimit, maxLimit.aspectLimit);
        var way = from == to ? 0 : Math.Clamp((aspect - from) / (to - from), 0, 1);
        return float.Lerp(minLimit.matchValue, maxLimit.matchValue, way);
    }
}
