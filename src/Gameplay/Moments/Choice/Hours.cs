namespace Fernhallow;

/// <summary>Calculates the beginning of the next hour, when the village selects new activities.</summary>
internal static class Hours
{
    internal static DateTime After(DateTime date) => date.Date.AddHours(date.Hour + 1);
}
