/*
 * Turns the linear progress of a tween into eased progress, one formula per Ease value. Evaluate
 * calculates most curves in place and leaves InOutBack, elastic and bounce curves to helpers.
 * InElastic and InBounce mirror the Out helper as 1 - f(1 - t). Linear and undefined values return
 * t unchanged.
 */
namespace Fernhallow.Engine;

/// <summary>Easing function: how a tween speeds up and slows down.</summary>
public enum Ease
{
    Linear,
    InSine,
    OutSine,
    InOutSine,
    InQuad,
    OutQuad,
    InOutQuad,
    InCubic,
    OutCubic,
    InOutCubic,
    InExpo,
    OutExpo,
    InOutExpo,
    InBack,
    OutBack,
    InOutBack,
    InElastic,
    OutElastic,
    InBounce,
    OutBounce,
}

public static class EaseExtensions
{
    /// <summary>
    /// Drives the Back curves outside 0 to 1: InBack dips to about -0.1 near t = 0.42, OutBack
    /// peaks at about 1.1 near 0.58.
    /// </summary>
    private const float Overshoot = 1.70158f;

    /// <summary>Returns the eased progress for a linear progress from 0 to 1.</summary>
    public static float Evaluate(this Ease ease, float t) => ease switch
    {
        Ease.InSine => 1 - MathF.Cos(t * MathF.PI / 2),
        Ease.OutSine => MathF.Sin(t * MathF.PI / 2),
        Ease.InOutSine => (1 - MathF.Cos(t * MathF.PI)) / 2,
        Ease.InQuad => t * t,
        Ease.OutQuad => t * (2 - t),
        Ease.InOutQuad => t < 0.5f ? 2 * t * t : 1 - 2 * (1 - t) * (1 - t),
        Ease.InCubic => t * t * t,
        Ease.OutCubic => 1 - MathF.Pow(1 - t, 3),
        Ease.InOutCubic => t < 0.5f ? 4 * t * t * t : 1 - 4 * MathF.Pow(1 - t, 3),
        Ease.InExpo => t <= 0 ? 0 : MathF.Pow(2, 10 * (t - 1)),
        Ease.OutExpo => t >= 1 ? 1 : 1 - MathF.Pow(2, -10 * t),
        Ease.InOutExpo => t <= 0 ? 0 : t >= 1 ? 1 : t < 0.5f ? MathF.Pow(2, 20 * t - 10) / 2 : 1 - MathF.Pow(2, 10 - 20 * t) / 2,
        Ease.InBack => t * t * ((Overshoot + 1) * t - Overshoot),
        Ease.OutBack => 1 + (t - 1) * (t - 1) * ((Overshoot + 1) * (t - 1) + Overshoot),
        Ease.InOutBack => InOutBack(t),
        Ease.InElastic => 1 - Elastic(1 - t),
        Ease.OutElastic => Elastic(t),
        Ease.InBounce => 1 - Bounce(1 - t),
        Ease.OutBounce => Bounce(t),
        _ => t,
    };

    private static float InOutBack(float t)
    {
        const float over = Overshoot * 1.525f;
        t *= 2;
        if (t < 1) return t * t * ((over + 1) * t - over) / 2;
        // The second half now runs from -1 to 0. Both halves meet at 0.5.
        t -= 2;
        return (t * t * ((over + 1) * t + over) + 2) / 2;
    }

    /// <summary>
    /// Without the check for 1, the curve would end at about 1.0005.
    /// </summary>
    private static float Elastic(float t) =>
        t <= 0 ? 0 : t >= 1 ? 1 : MathF.Pow(2, -10 * t) * MathF.Sin((t - 0.075f) * 2 * MathF.PI / 0.3f) + 1;

    /// <summary>
    /// Each assignment shifts t to the middle of its arc before the second factor reads it. For
    /// 0.5, t becomes about -0.045 and the result about 0.766.
    /// </summary>
    private static float Bounce(float t)
    {
        const float height = 7.5625f;
        const float width = 2.75f;
        if (t < 1 / width) return height * t * t;
        if (t < 2 / width) return height * (t -= 1.5f / width) * t + 0.75f;
        if (t < 2.5f / width) return height * (t -= 2.25f / width) * t + 0.9375f;
        return height * (t -= 2.625f / width) * t + 0.984375f;
    }
}
