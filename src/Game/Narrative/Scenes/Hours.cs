namespace Fernhallow.Narrative;

/// <summary>Activities are drawn anew with each hour of the clock.</summary>
internal static class Hours
{
    /// <summary>The beginning of the next hour, to the second.</summary>
    internal static DateTime After(DateTime date) => date.AddHours(1).AddMinutes(-date.Minute).AddSeconds(-date.Second);
}
