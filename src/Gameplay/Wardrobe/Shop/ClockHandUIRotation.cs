namespace Fernhallow;

/// <summary>Lets the hand of a clock jump on, stop for a moment and swing back a little, again and again.</summary>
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

    /// <summary>The short way round.</summary>
    private IEnumerator<Wait> Turn(float to, float seconds)
    {
        var from = clockHand.Angle;
        var way = MathF.IEEERemainder(to - from, 360);
        for (var elapsed = 0f; elapsed < seconds; elapsed += Time.Delta)
        {
            clockHand.Angle = from + way * elapsed / seconds;
            yield return Wait.Frame;
        }
        clockHand.Angle = to;
    }
}
