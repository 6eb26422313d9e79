/*
 * Maps a mode and a type to an easing function, a static method inherited from the base class.
 * Modes use low bits and types use high bits, so each pair of one mode and one type has its own
 * number, which is also its value in the combined enum. One dictionary is keyed by that number.
 * Both lookup methods read it and call the function they find with the time as it was passed,
 * without limiting it to a range.
 */
namespace Fernhallow;

/// <summary>Easing functions, selected by a mode and a type, or by a value of <see cref="All"/> that combines both.</summary>
public sealed class Easings : EasingFormulas
{
    /// <summary>
    /// All members are static, so no instance is needed. The class can't be declared static itself,
    /// because it has a base class.
    /// </summary>
    private Easings() { }

    [Flags]
    public enum Mode
    {
        Nothing = 0,
        Basic = 2,
        In = 4,
        Out = 8,
        InOut = 16,
        /// <summary>
        /// The sum is 30, below the lowest type bit of 1024, so modes never reach into the bits of
        /// a type.
        /// </summary>
        Everything = Basic | In | Out | InOut,
    }

    /// <summary>The value 4096 is not used.</summary>
    [Flags]
    public enum Type
    {
        Nothing = 0,
        Linear = 1024,
        Quadratic = 2048,
        Spring = 8192,
        Quad = 16384,
        Cubic = 32768,
        Quart = 65536,
        Quint = 131072,
        Sine = 262144,
        Expo = 524288,
        Circ = 1048576,
        Bounce = 2097152,
        Back = 4194304,
        Elastic = 8388608,
        /// <summary>
        /// All bits from 1024 to 8388608 add up to 16776192, and without 4096 that is 16772096. The
        /// number is a literal, so a new type must be added to it by hand.
        /// </summary>
        Everything = 16772096,
    }

    /// <summary>
    /// For example, EaseInQuad is 4 + 16384 = 16388. Linear, Quadratic and Spring exist only with
    /// the basic mode, the other types only with In, Out and InOut. A new value also needs an entry
    /// in the dictionary below.
    /// </summary>
    public enum All
    {
        Linear = Mode.Basic + Type.Linear,
        Quadratic = Mode.Basic + Type.Quadratic,
        Spring = Mode.Basic + Type.Spring,
        EaseInQuad = Mode.In + Type.Quad,
        EaseOutQuad = Mode.Out + Type.Quad,
        EaseInOutQuad = Mode.InOut + Type.Quad,
        EaseInCubic = Mode.In + Type.Cubic,
        EaseOutCubic = Mode.Out + Type.Cubic,
        EaseInOutCubic = Mode.InOut + Type.Cubic,
        EaseInQuart = Mode.In + Type.Quart,
        EaseOutQuart = Mode.Out + Type.Quart,
        EaseInOutQuart = Mode.InOut + Type.Quart,
        EaseInQuint = Mode.In + Type.Quint,
        EaseOutQuint = Mode.Out + Type.Quint,
        EaseInOutQuint = Mode.InOut + Type.Quint,
        EaseInSine = Mode.In + Type.Sine,
        EaseOutSine = Mode.Out + Type.Sine,
        EaseInOutSine = Mode.InOut + Type.Sine,
        EaseInExpo = Mode.In + Type.Expo,
        EaseOutExpo = Mode.Out + Type.Expo,
        EaseInOutExpo = Mode.InOut + Type.Expo,
        EaseInCirc = Mode.In + Type.Circ,
        EaseOutCirc = Mode.Out + Type.Circ,
        EaseInOutCirc = Mode.InOut + Type.Circ,
        EaseInBounce = Mode.In + Type.Bounce,
        EaseOutBounce = Mode.Out + Type.Bounce,
        EaseInOutBounce = Mode.InOut + Type.Bounce,
        EaseInBack = Mode.In + Type.Back,
        EaseOutBack = Mode.Out + Type.Back,
        EaseInOutBack = Mode.InOut + Type.Back,
        EaseInElastic = Mode.In + Type.Elastic,
        EaseOutElastic = Mode.Out + Type.Elastic,
        EaseInOutElastic = Mode.InOut + Type.Elastic,
    }

    /// <summary>
    /// Callers get the dictionary itself, so a changed entry affects every later lookup.
    /// </summary>
    public static Dictionary<All, Func<float, float>> Functions { get; } = new()
    {
        [All.Linear] = ComputeLinear,
        [All.Quadratic] = ComputeQuadratic,
        [All.Spring] = ComputeSpring,
        [All.EaseInQuad] = ComputeEaseInQuad,
        [All.EaseOutQuad] = ComputeEaseOutQuad,
        [All.EaseInOutQuad] = ComputeEaseInOutQuad,
        [All.EaseInCubic] = ComputeEaseInCubic,
        [All.EaseOutCubic] = ComputeEaseOutCubic,
        [All.EaseInOutCubic] = ComputeEaseInOutCubic,
        [All.EaseInQuart] = ComputeEaseInQuart,
        [All.EaseOutQuart] = ComputeEaseOutQuart,
        [All.EaseInOutQuart] = ComputeEaseInOutQuart,
        [All.EaseInQuint] = ComputeEaseInQuint,
        [All.EaseOutQuint] = ComputeEaseOutQuint,
        [All.EaseInOutQuint] = ComputeEaseInOutQuint,
        [All.EaseInSine] = ComputeEaseInSine,
        [All.EaseOutSine] = ComputeEaseOutSine,
        [All.EaseInOutSine] = ComputeEaseInOutSine,
        [All.EaseInExpo] = ComputeEaseInExpo,
        [All.EaseOutExpo] = ComputeEaseOutExpo,
        [All.EaseInOutExpo] = ComputeEaseInOutExpo,
        [All.EaseInCirc] = ComputeEaseInCirc,
        [All.EaseOutCirc] = ComputeEaseOutCirc,
        [All.EaseInOutCirc] = ComputeEaseInOutCirc,
        [All.EaseInBounce] = ComputeEaseInBounce,
        [All.EaseOutBounce] = ComputeEaseOutBounce,
        [All.EaseInOutBounce] = ComputeEaseInOutBounce,
        [All.EaseInBack] = ComputeEaseInBack,
        [All.EaseOutBack] = ComputeEaseOutBack,
        [All.EaseInOutBack] = ComputeEaseInOutBack,
        [All.EaseInElastic] = ComputeEaseInElastic,
        [All.EaseOutElastic] = ComputeEaseOutElastic,
        [All.EaseInOutElastic] = ComputeEaseInOutElastic,
    };

    /// <summary>The eased value. -1 if there is no function with this mode and type.</summary>
    public static float GetValue(Mode mode, Type type, float time) =>
        Functions.TryGetValue((All)((int)mode | (int)type), out var ease) ? ease(time) : -1;

    /// <summary>
    /// In with Linear gives 1028, which has no entry: here that throws a KeyNotFoundException,
    /// while the lookup by mode and type returns -1.
    /// </summary>
    public static float GetValue(All ease, float time) => Functions[ease](time);
}
