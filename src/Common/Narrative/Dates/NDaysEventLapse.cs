namespace Fernhallow;

/// <summary>Some days closed, then some days open, and so on for ever: the same days for everybody.</summary>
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
