/*
 * Tweens an object's scale to a set value and restores the stored one on reset.
 */
namespace Fernhallow.Engine;

public sealed class ScaleStep : TweenStep
{
    private Vector2 _original;

    /// <summary>
    /// Absolute scale, not a factor of the original.
    /// </summary>
    public Vector2 To { get; set; } = new(1.15f);

    protected override void OnInitialize() => _original = TargetObject.Transform.Scale;

    protected override Tween StartTween(float seconds) => TargetObject.Transform.ScaleTo(To, seconds);

    protected override void OnReset() => TargetObject.Transform.Scale = _original;
}
