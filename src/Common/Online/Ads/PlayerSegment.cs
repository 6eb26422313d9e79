namespace Fernhallow;

/// <summary>The group of players to which this player belongs, as ad services see it.</summary>
public readonly record struct PlayerSegment(string Name, int Level, int Age, bool IsPaying)
{
    private const int UnknownAge = 99;

    internal static PlayerSegment Of(int level) => new(
        CCPA.isMinor() ? "minorUsers" : "adultUsers",
        level, Preferences.GetInt(CCPA.AgeKey, UnknownAge), Preferences.GetInt("PremiumUser") != 0);
}
