namespace Fernhallow;

/// <summary>
/// A condition that repeats for ever: it is false for <see cref="waitDays"/> days, then true for <see cref="showDays"/> days. These days
/// are the same for all players.
/// </summary>
public sealed class NDaysEventLapse : NModifierLapse
{
    public int waitDays { get; set; } = 1;
    public int showDays { get; set; } = 1;

    public override NDateLapseFlags Type => NDateLapseFlags.Event;

    public override bool TimeInRange(DateTime dateTime)
    {
        var round = waitDays + showDays;
        return round <= 0 || dateTime.Ticks / TimeSpan.TicksPerDay % round >= waitDays;
    }
}
