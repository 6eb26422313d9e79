namespace Fernhallow;

/// <summary>
/// Dates and hours at which something is allowed. At least one group has to match. Without groups, every date is allowed.
/// </summary>
public sealed class NDateModifier
{
    public List<NDateModifierGroup> groups { get; set; } = [];

    public bool hasGroups => groups.Count > 0;

    public bool TimeInRange(DateTime dateTime) => !hasGroups || groups.Exists(g => g.TimeInRange(dateTime));

    public void SetGroups(List<NDateModifierGroup> groups) => this.groups = groups;

    /// <summary>Returns the nearest date at which a group begins to match. If there is none, the result is the given date.</summary>
    public DateTime TimeRemaining(DateTime dateTime)
    {
        DateTime? nearest = null;
        foreach (var group in groups)
        {
            var isFound = group.FindMostNearestDateTo(dateTime, out var date);
            Log.Info(" NearestDate " + date.ToString("d", NumberText.Culture));
            if (isFound && (nearest == null || date < nearest)) nearest = date;
        }
        return nearest ?? dateTime;
    }

    public DateTime FindNearestEndDate() => hasGroups ? groups.Min(static g => g.FindLastUpcomingDate()) : NTimeManager.CurrentTime;

    public DateTime FindLatestEndDate() => hasGroups ? groups.Max(static g => g.FindLastUpcomingDate()) : NTimeManager.CurrentTime;

    public DateTime GetStartDate() => hasGroups ? groups.Min(static g => g.FindStartDate()) : DateTime.MinValue;

    public List<WeekDay>? GetWeekdays() => hasGroups ? [.. groups.SelectMany(static g => g.GetWeekdays()).Distinct()] : null;
}

/// <summary>Dates that several data files share, such as a season. They are stored in content/data/DateModifierPresets.</summary>
public sealed class NDateModifierPreset : DataAsset
{
    public const string Folder = "DateModifierPresets";

    public NDateModifier dateModifier { get; set; } = new();

    public bool TimeInRange(DateTime dateTime) => dateModifier.TimeInRange(dateTime);

    public DateTime TimeRemaining(DateTime dateTime) => dateModifier.TimeRemaining(dateTime);
}
