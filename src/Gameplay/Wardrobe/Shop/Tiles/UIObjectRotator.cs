namespace Fernhallow;

/// <summary>Rotates an object back and forth in an endless loop.</summary>
public sealed class UIObjectRotator : Component
{
    public float rotation1 { get; set; }
    public float rotation2 { get; init; }
    public float duration { get; init; } = 2;
    public float delayBeforeLoop { get; init; } = 1;

    public void RotateObject()
    {
        Tweens.Kill(this);
        Run(Rock());
    }

    /// <summary>Uses the object's current angle as the first of the two angles. Meant for designing the animation.</summary>
    public void CaptureInitialRotation() => rotation1 = Owner.Transform.Angle;

    protected override void OnEnabled() => RotateObject();

    protected override void OnDisabled() => Tweens.Kill(this);

    private IEnumerator<Wait> Rock()
    {
        while (true)
        {
            Turn(rotation2);
            yield return Wait.Seconds(duration);
            Turn(rotation1);
            yield return Wait.Seconds(duration);
            yield return Wait.RealSeconds(delayBeforeLoop);
        }
    }

    private void Turn(float angle) =>
        Tweens.To(this, () => Owner.Transform.Angle, a => Owner.Transform.Angle = a, angle, duration).With(Ease.InOutBack);
}
