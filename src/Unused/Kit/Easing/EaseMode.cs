/*
 * Splits the choice of an easing into two values, direction and curve.
 */
namespace Fernhallow;

public enum EaseMode
{
    In,
    Out,
    InOut,
}

public enum EaseType
{
    Linear,
    Clerp,
    Spring,
    Punch,
    Quad,
    Cubic,
    Quart,
    Quint,
    Sine,
    Expo,
    Circ,
    Bounce,
    Back,
    Elastic,
}
