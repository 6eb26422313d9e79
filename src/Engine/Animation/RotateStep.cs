/*
 * Turns an object by an angle relative to the one read at initialization.
 */
namespace Fernhallow.Engine;

public sealed class RotateStep : TweenStep
{
    private float _original;

    public float By { get; set; }

    protected override void OnInitialize() => _original = TargetObject.Transform.Angle;

    /// <summary>
    /// From 10 with By 90, each play aims at 100.
    /// </summary>
    protected override Tween StartTween(float seconds) => TargetObject.Transform.TurnTo(_original + By, seconds);

    protected override void OnReset() => TargetObject.Transform.Angle = _original;
}
