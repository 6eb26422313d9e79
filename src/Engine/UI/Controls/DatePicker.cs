using System.Globalization;

namespace Fernhallow.Engine;

/// <summary>
/// Control for a date, a time, or both. Its parts "Day", "Month", "Year", "Hour" and "Minute" are optional. Each of them shows a number in
/// its first label, and has the buttons "Up" and "Down".
/// </summary>
public sealed class DatePicker() : ValueControl<DateTime>(new DateTime(2000, 1, 1))
{
    private static readonly (string Name, Func<DateTime, int, DateTime> Turn, Func<DateTime, int> Number)[] _wheels =
    [
        ("Day", static (date, by) => date.AddDays(by), static date => date.Day),
        ("Month", static (date, by) => date.AddMonths(by), static date => date.Month),
        ("Year", static (date, by) => date.AddYears(by), static date => date.Year),
        ("Hour", static (date, by) => date.AddHours(by), static date => date.Hour),
        ("Minute", static (date, by) => date.AddMinutes(by), static date => date.Minute),
    ];

    public DateTime Min { get; set; } = new(1900, 1, 1);

    public DateTime Max { get; set; } = new(2199, 12, 31);

    protected override void OnCreated()
    {
        base.OnCreated();
        foreach (var (name, turn, _) in _wheels)
        {
            if (FindPart(name) is not { } wheel) continue;
            if (wheel.Child("Up")?.Get<Button>() is { } up) up.Clicked += () => Turn(turn, 1);
            if (wheel.Child("Down")?.Get<Button>() is { } down) down.Clicked += () => Turn(turn, -1);
        }
    }

    protected override DateTime Coerce(DateTime value) => value < Min ? Min : value > Max ? Max : value;

    protected override void Refresh()
    {
        foreach (var (name, _, number) in _wheels)
        {
            if (FindPart(name)?.GetBelow<Label>(includeInactive: true).FirstOrDefault() is { } label)
                label.Text = number(Value).ToString(name == "Year" ? "0000" : "00", CultureInfo.InvariantCulture);
        }
    }

    private void Turn(Func<DateTime, int, DateTime> turn, int by)
    {
        if (!IsInteractable) return;
        try
        {
            Value = turn(Value, by);
        }
        catch (ArgumentOutOfRangeException)
        {
            // The new date would be outside of the calendar, so the old one stays.
        }
    }
}
