namespace Fernhallow.Engine;

/// <summary>A date, a time, or both.</summary>
public sealed class DatePicker() : ValueControl<DateTime>(new DateTime(2000, 1, 1))
{
    public DateTime Min { get; set; } = DateTime.MinValue;

    public DateTime Max { get; set; } = DateTime.MaxValue;

    public bool ShowsDate { get; set; } = true;

    public bool ShowsTime { get; set; }

    protected override DateTime Allow(DateTime value) => value < Min ? Min : value > Max ? Max : value;
}
