/*
 * Maps a progress x, normally 0 to 1, to an eased value. An Out formula is its In formula turned
 * by 180 degrees, 1 - In(1 - x). An InOut formula joins a half-size In to a half-size Out at x =
 * 0.5, where Back uses a stronger constant. The methods are static and hold no state, and
 * EasingCurves derives from this class to offer them as delegates.
 */
namespace Fernhallow;

/// <summary>Formulas of the easing functions. Values outside 0 to 1 are not limited, unless a formula does this itself.</summary>
public abstract class EasingFormulas
{
    private const float HalfPi = 1.5707964f;
    private const float TwoPi = 6.2831855f;
    private const float BackOver = 1.70158f;
    /// <summary>
    /// Each half of the InOut curve has only half the height, so it needs a larger constant to
    /// swing equally far. Both constants lead to an overshoot of about 0.1.
    /// </summary>
    private const float InOutBackOver = BackOver * 1.525f;
    private const float Period = 0.3f;
    /// <summary>
    /// A quarter of a period moves the sine to its lowest point, so ComputeEaseOutElastic begins
    /// near -1 + 1 = 0 without a jump.
    /// </summary>
    private const float Shift = Period / 4;

    private protected EasingFormulas() { }

    public static float ComputeLinear(float x) => Math.Clamp(x, 0, 1);

    /// <summary>Rises to 1 in the middle and falls back to 0.</summary>
    public static float ComputeQuadratic(float x) => 4 * x - 4 * x * x;

    /// <summary>
    /// Unlike ComputeLinear this has no limits: 1.5 stays 1.5, where ComputeLinear returns 1.
    /// </summary>
    public static float ComputeClerp(float x) => x;

    public static float ComputeSpring(float x)
    {
        // The limit is necessary, because Pow returns NaN for a negative base with a fractional
        // exponent, and 1 - c would be negative for x above 1.
        var c = Math.Clamp(x, 0, 1);
        return (1 + 1.2f * (1 - c)) * (c + MathF.Pow(1 - c, 2.2f) * MathF.Sin(MathF.PI * c * (0.2f + 2.5f * c * c * c)));
    }

    /// <summary>
    /// Swings around 0 and fades out. At x = 1 the formula would still give about 0.0008 times the
    /// amplitude, so both ends are set to exactly 0.
    /// </summary>
    public static float ComputePunch(float amplitude, float x) =>
        x is 0 or 1 ? 0 : amplitude * MathF.Pow(2, -10 * x) * MathF.Sin(TwoPi * x / Period);

    public static float ComputeEaseInQuad(float x) => x * x;

    public static float ComputeEaseOutQuad(float x) => -x * (x - 2);

    public static float ComputeEaseInOutQuad(float x)
    {
        var u = 2 * x;
        return u < 1 ? 0.5f * u * u : -0.5f * ((u - 1) * (u - 3) - 1);
    }

    public static float ComputeEaseInCubic(float x) => x * x * x;

    public static float ComputeEaseOutCubic(float x) => Power(x - 1, 3) + 1;

    public static float ComputeEaseInOutCubic(float x)
    {
        var u = 2 * x;
        return u < 1 ? 0.5f * Power(u, 3) : 0.5f * (Power(u - 2, 3) + 2);
    }

    public static float ComputeEaseInQuart(float x) => Power(x, 4);

    /// <summary>
    /// An even power loses the sign of x - 1, so it is subtracted from 1, while the cubic and quint
    /// versions add theirs. For x = 0.5 the result is 0.9375.
    /// </summary>
    public static float ComputeEaseOutQuart(float x) => -(Power(x - 1, 4) - 1);

    public static float ComputeEaseInOutQuart(float x)
    {
        var u = 2 * x;
        return u < 1 ? 0.5f * Power(u, 4) : -0.5f * (Power(u - 2, 4) - 2);
    }

    public static float ComputeEaseInQuint(float x) => Power(x, 5);

    public static float ComputeEaseOutQuint(float x) => Power(x - 1, 5) + 1;

    public static float ComputeEaseInOutQuint(float x)
    {
        var u = 2 * x;
        return u < 1 ? 0.5f * Power(u, 5) : 0.5f * (Power(u - 2, 5) + 2);
    }

    public static float ComputeEaseInSine(float x) => 1 - MathF.Cos(x * HalfPi);

    public static float ComputeEaseOutSine(float x) => MathF.Sin(x * HalfPi);

    public static float ComputeEaseInOutSine(float x) => -0.5f * (MathF.Cos(MathF.PI * x) - 1);

    public static float ComputeEaseInExpo(float x) => MathF.Pow(2, 10 * (x - 1));

    public static float ComputeEaseOutExpo(float x) => 1 - MathF.Pow(2, -10 * x);

    public static float ComputeEaseInOutExpo(float x)
    {
        var u = 2 * x;
        return u < 1 ? 0.5f * MathF.Pow(2, 10 * (u - 1)) : 0.5f * (2 - MathF.Pow(2, -10 * (u - 1)));
    }

    /// <summary>
    /// x must lie between -1 and 1, because the root of a negative number is NaN.
    /// ComputeEaseOutCirc accepts 0 to 2.
    /// </summary>
    public static float ComputeEaseInCirc(float x) => -(MathF.Sqrt(1 - x * x) - 1);

    public static float ComputeEaseOutCirc(float x) => MathF.Sqrt(1 - (x - 1) * (x - 1));

    public static float ComputeEaseInOutCirc(float x)
    {
        var u = 2 * x;
        return u < 1 ? -0.5f * (MathF.Sqrt(1 - u * u) - 1) : 0.5f * (MathF.Sqrt(1 - (u - 2) * (u - 2)) + 1);
    }

    public static float ComputeEaseInBounce(float x) => 1 - ComputeEaseOutBounce(1 - x);

    public static float ComputeEaseOutBounce(float x)
    {
        const float height = 7.5625f;
        // Four parabolas of equal steepness follow, and they meet at the height 1. Each test
        // relies on the ones before it having failed. For x = 0.5 the second applies: 7.5625 *
        // 0.04545 * 0.04545 + 0.75 is about 0.766.
        if (x < 0.36363637f) return height * x * x;
        if (x < 0.72727275f) return height * Power(x - 0.54545456f, 2) + 0.75f;
        if (x < 0.9090909090909091) return height * Power(x - 0.8181818f, 2) + 0.9375f;
        return height * Power(x - 0.95454544f, 2) + 0.984375f;
    }

    public static float ComputeEaseInOutBounce(float x) =>
        x < 0.5f ? 0.5f * ComputeEaseInBounce(2 * x) : 0.5f * ComputeEaseOutBounce(2 * x - 1) + 0.5f;

    public static float ComputeEaseInBack(float x) => x * x * ((BackOver + 1) * x - BackOver);

    public static float ComputeEaseOutBack(float x)
    {
        var w = x - 1;
        return w * w * ((BackOver + 1) * w + BackOver) + 1;
    }

    public static float ComputeEaseInOutBack(float x)
    {
        var u = 2 * x;
        if (u < 1) return 0.5f * u * u * ((InOutBackOver + 1) * u - InOutBackOver);
        var w = u - 2;
        return 0.5f * (w * w * ((InOutBackOver + 1) * w + InOutBackOver) + 2);
    }

    /// <summary>
    /// The ends are returned directly, because at x = 0 the formula would give about -0.0005.
    /// </summary>
    public static float ComputeEaseInElastic(float x) =>
        x is 0 or 1 ? x : -MathF.Pow(2, 10 * (x - 1)) * MathF.Sin(TwoPi * (x - 1 - Shift) / Period);

    public static float ComputeEaseOutElastic(float x) =>
        x is 0 or 1 ? x : MathF.Pow(2, -10 * x) * MathF.Sin(TwoPi * (x - Shift) / Period) + 1;

    public static float ComputeEaseInOutElastic(float x)
    {
        if (x is 0 or 1) return x;
        // u runs from -1 to 1. At u = 0 the wave is -1, and both branches give 0.5 there, so the
        // halves join.
        var u = 2 * x - 1;
        var wave = MathF.Sin(TwoPi * (u - Shift) / Period);
        return 2 * x < 1 ? -0.5f * MathF.Pow(2, 10 * u) * wave : 0.5f * MathF.Pow(2, -10 * u) * wave + 1;
    }

    private static float Power(float x, int times)
    {
        // The result starts as x, so the loop multiplies one time fewer than times says, and times
        // must be at least 1. Odd powers keep the sign of x.
        var result = x;
        while (--times > 0) result *= x;
        return result;
    }
}
