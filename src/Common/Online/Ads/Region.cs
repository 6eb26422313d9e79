namespace Fernhallow;

/// <summary>Where the player is, as far as the clock tells.</summary>
internal static class Region
{
    /// <summary>Whole hours count: −2:30 is −2, +3:30 is 3.</summary>
    internal static bool IsEurope => (int)App.UtcOffset.TotalHours is >= -2 and <= 3;
}
