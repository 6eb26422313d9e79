/*
 * Looks up easing functions by number. Each static field holds a delegate to one formula of the
 * base class, _functions lists these fields, and a value of List is the index into that array.
 * GetEaseFunc does the lookup, and GetEaseValue calls the function it finds. This works only while
 * the array and the enum keep the same sequence. Static initialisation builds everything once, and
 * afterwards it is only read.
 */
namespace Fernhallow;

/// <summary>Makes the functions of <see cref="EasingFormulas"/> available by an enum. The game uses <see cref="Ease"/> instead.</summary>
public sealed class EasingCurves : EasingFormulas
{
    /// <summary>
    /// Static fields are initialised from top to bottom. These must stay above _functions, or the
    /// array would take up null instead of the delegates.
    /// </summary>
    public static readonly Func<float, float> Linear = ComputeLinear;
    public static readonly Func<float, float> Quadratic = ComputeQuadratic;
    public static readonly Func<float, float> Clerp = ComputeClerp;
    public static readonly Func<float, float> Spring = ComputeSpring;
    public static readonly Func<float, float> EaseInQuad = ComputeEaseInQuad;
    public static readonly Func<float, float> EaseOutQuad = ComputeEaseOutQuad;
    public static readonly Func<float, float> EaseInOutQuad = ComputeEaseInOutQuad;
    public static readonly Func<float, float> EaseInCubic = ComputeEaseInCubic;
    public static readonly Func<float, float> EaseOutCubic = ComputeEaseOutCubic;
    public static readonly Func<float, float> EaseInOutCubic = ComputeEaseInOutCubic;
    public static readonly Func<float, float> EaseInQuart = ComputeEaseInQuart;
    public static readonly Func<float, float> EaseOutQuart = ComputeEaseOutQuart;
    public static readonly Func<float, float> EaseInOutQuart = ComputeEaseInOutQuart;
    public static readonly Func<float, float> EaseInQuint = ComputeEaseInQuint;
    public static readonly Func<float, float> EaseOutQuint = ComputeEaseOutQuint;
    public static readonly Func<float, float> EaseInOutQuint = ComputeEaseInOutQuint;
    public static readonly Func<float, float> EaseInSine = ComputeEaseInSine;
    public static readonly Func<float, float> EaseOutSine = ComputeEaseOutSine;
    public static readonly Func<float, float> EaseInOutSine = ComputeEaseInOutSine;
    public static readonly Func<float, float> EaseInExpo = ComputeEaseInExpo;
    public static readonly Func<float, float> EaseOutExpo = ComputeEaseOutExpo;
    public static readonly Func<float, float> EaseInOutExpo = ComputeEaseInOutExpo;
    public static readonly Func<float, float> EaseInCirc = ComputeEaseInCirc;
    public static readonly Func<float, float> EaseOutCirc = ComputeEaseOutCirc;
    public static readonly Func<float, float> EaseInOutCirc = ComputeEaseInOutCirc;
    public static readonly Func<float, float> EaseInBounce = ComputeEaseInBounce;
    public static readonly Func<float, float> EaseOutBounce = ComputeEaseOutBounce;
    public static readonly Func<float, float> EaseInOutBounce = ComputeEaseInOutBounce;
    public static readonly Func<float, float> EaseInBack = ComputeEaseInBack;
    public static readonly Func<float, float> EaseOutBack = ComputeEaseOutBack;
    public static readonly Func<float, float> EaseInOutBack = ComputeEaseInOutBack;
    public static readonly Func<float, float> EaseInElastic = ComputeEaseInElastic;
    public static readonly Func<float, float> EaseOutElastic = ComputeEaseOutElastic;
    public static readonly Func<float, float> EaseInOutElastic = ComputeEaseInOutElastic;

    /// <summary>
    /// The position of an entry must equal the number of its name in List. After the first four
    /// come groups of three (in, out, in-out), so EaseInQuad is 4, EaseInSine is 16 and
    /// EaseInOutElastic is 33. ComputePunch has no entry, because its additional amplitude doesn't
    /// fit the delegate type.
    /// </summary>
    private static readonly Func<float, float>[] _functions =
    [
        Linear, Quadratic, Clerp,
        Spring, EaseInQuad, EaseOutQuad,
        EaseInOutQuad, EaseInCubic, EaseOutCubic,
        EaseInOutCubic, EaseInQuart, EaseOutQuart,
        EaseInOutQuart, EaseInQuint, EaseOutQuint,
        EaseInOutQuint, EaseInSine, EaseOutSine,
        EaseInOutSine, EaseInExpo, EaseOutExpo,
        EaseInOutExpo, EaseInCirc, EaseOutCirc,
        EaseInOutCirc, EaseInBounce, EaseOutBounce,
        EaseInOutBounce, EaseInBack, EaseOutBack,
        EaseInOutBack, EaseInElastic, EaseOutElastic,
        EaseInOutElastic,
    ];

    /// <summary>
    /// Prevents instances. The class can't be static instead, because a static class can't derive
    /// from EasingFormulas.
    /// </summary>
    private EasingCurves() { }

    /// <summary>
    /// The numbers start at 0 and follow the order of declaration. A name that is inserted or moved
    /// shifts the ones after it, so _functions must change in the same way, and numbers stored
    /// elsewhere would select other curves.
    /// </summary>
    public enum List
    {
        Linear,
        Quadratic,
        Clerp,
        Spring,
        EaseInQuad,
        EaseOutQuad,
        EaseInOutQuad,
        EaseInCubic,
        EaseOutCubic,
        EaseInOutCubic,
        EaseInQuart,
        EaseOutQuart,
        EaseInOutQuart,
        EaseInQuint,
        EaseOutQuint,
        EaseInOutQuint,
        EaseInSine,
        EaseOutSine,
        EaseInOutSine,
        EaseInExpo,
        EaseOutExpo,
        EaseInOutExpo,
        EaseInCirc,
        EaseOutCirc,
        EaseInOutCirc,
        EaseInBounce,
        EaseOutBounce,
        EaseInOutBounce,
        EaseInBack,
        EaseOutBack,
        EaseInOutBack,
        EaseInElastic,
        EaseOutElastic,
        EaseInOutElastic,
    }

    /// <summary>The eased value. 0 if the curve isn't in the list.</summary>
    public static float GetEaseValue(List ease, float value) => GetEaseFunc(ease)?.Invoke(value) ?? 0;

    /// <summary>
    /// The cast to uint turns a negative number into a very large one, so a single comparison
    /// covers both ends. The value -1 becomes 4294967295, and 34 is the first number past the end;
    /// both give null.
    /// </summary>
    public static Func<float, float>? GetEaseFunc(List ease) =>
        (uint)ease < (uint)_functions.Length ? _functions[(int)ease] : null;
}
