namespace Fernhallow;

/// <summary>Estimates the player's region from the time zone.</summary>
internal static class Region
{
    /// <summary>Whether the time zone could be European. Only whole hours count: −2:30 is treated as −2, and +3:30 as +3.</summary>
    internal static bool IsEurope => (int)App.UtcOffset.TotalHours is >= -2 and <= 3;
}
