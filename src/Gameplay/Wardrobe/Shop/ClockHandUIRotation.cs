namespace Fernhallow;

/// <summary>Animates the hand of a clock in an endless loop: it moves forward, stops briefly and swings back a little.</summary>
public sealed class ClockHandUIRotation : Component
{
    private const int Stops = 4;

    public required Transform clockHand { get; init; }
    public float durationBetweenStops { get; init; } = 1;
    public float durationReturnSteps { get; init; } = 0.2f;
    public float rotationDegrees { get; init; } = -100;
    public float returnDegrees { get; init; } = 10;
    public float pauseDuration { get; init; } = 0.7f;

    protected override void OnEnabled() => Run(Tick());

    private IEnumerator<Wait> Tick()
    {
        for (var stop = 1; ; stop = stop % Stops + 1)
        {
            yield return Wait.For(Turn(rotationDegrees * stop, durationBetweenStops));
            yield return Wait.Seconds(pauseDuration);
            yield return Wait.For(Turn(rotationDegrees * stop + returnDegrees, durationReturnSteps));
        }
    }

    /// <summary>Rotates the hand to an angle in the shorter direction.</summary>
    private IEnumerator<Wait> Turn(float to, float seconds)
    {
        var from = clockHand.Angle;
        var difference = MathF.IEEERemainder(to - from, 360);
        for (var elapsed = 0f; elapsed < seconds; elapsed += Time.Delta)
        {
            clockHand.Angle = from + difference * elapsed / seconds;
            yield return Wait.Frame;
        }
        clockHand.Angle = to;
    }
}
