namespace Fernhallow.Engine;

public sealed class ScaleStep : TweenStep
{
    private Vector2 _rest;

    public Vector2 To { get; set; } = new(1.15f);

    protected override void OnInitialize() => _rest = Thing.Transform.Scale;

    protected override Tween Go(float seconds) => Thing.Transform.ScaleTo(To, seconds);

    protected override void OnReset() => Thing.Transform.Scale = _rest;
}
