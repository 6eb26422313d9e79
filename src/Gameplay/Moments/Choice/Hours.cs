namespace Fernhallow;

/// <summary>Activities are drawn anew with each hour of the clock.</summary>
internal static class Hours
{
    internal static DateTime After(DateTime date) => date.Date.AddHours(date.Hour + 1);
}
