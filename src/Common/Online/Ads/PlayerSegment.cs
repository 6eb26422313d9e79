namespace Fernhallow;

/// <summary>What kind of player this is.</summary>
public readonly record struct PlayerSegment(string Name, int Level, int Age, bool IsPaying)
{
    private const int UnknownAge = 99;

    internal static PlayerSegment Of(int level) => new(
        CCPA.isMinor() ? "minorUsers" : "adultUsers",
        level, Preferences.GetInt(CCPA.AgeKey, UnknownAge), Preferences.GetInt("PremiumUser") != 0);
}
