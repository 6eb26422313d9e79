/*
 * Turns an object relative to its stored angle, so replaying aims at the same angle instead of
 * adding up.
 */
namespace Fernhallow.Engine;

public sealed class TurnStep : TweenStep
{
    private float _rest;

    public float By { get; set; }

    protected override void OnInitialize() => _rest = Thing.Transform.Angle;

    protected override Tween Go(float seconds) => Thing.Transform.TurnTo(_rest + By, seconds);

    protected override void OnReset() => Thing.Transform.Angle = _rest;
}
