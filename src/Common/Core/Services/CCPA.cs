namespace Fernhallow;

/// <summary>The player's age and privacy settings, which decide what the game may report about the player.</summary>
public static class CCPA
{
    /// <summary>Key of the player's age in the preferences.</summary>
    internal const string AgeKey = "PlayerAge";

    /// <summary>Players below this age count as children.</summary>
    internal const int AdultAge = 16;

    /// <summary>
    /// Raised when the player has answered a question about privacy. The new answer counts from now on, even if it withdraws an earlier
    /// one.
    /// </summary>
    public static event Action? Answered;

    /// <summary>Whether an age is saved: the one that the player has entered, or a default if the game is for all ages.</summary>
    public static bool IsAgeKnown => Preferences.Has(AgeKey);

    /// <summary>Whether the player is a child by age. An adult who has opted out is no child.</summary>
    public static bool IsChild => Preferences.GetInt(AgeKey, 99) < AdultAge;

    /// <summary>Whether nothing may be reported, because the player is a child or has opted out.</summary>
    public static bool isMinor() => IsChild || isGDPR() || isCCPA();

    public static bool isGDPR() => Preferences.GetInt("GDPROut") != 0;

    public static bool isCCPA() => Preferences.GetInt("CCPAOut") != 0;

    public static bool isGDPRorCCPAOut() => isGDPR() || isCCPA();

    public static void GDPROptOut(bool value)
    {
        Preferences.Set("GDPROut", value ? 1 : 0);
        SetEngineAnalytics();
        RaiseAnswered();
    }

    public static void CCPAOptOut(bool value)
    {
        Preferences.Set("CCPAOut", value ? 1 : 0);
        SetEngineAnalytics();
        RaiseAnswered();
    }

    internal static void SetAge(int age)
    {
        Preferences.Set(AgeKey, age);
        RaiseAnswered();
    }

    internal static void RaiseAnswered() => Answered.Raise();

    /// <summary>Logs whether the player allows the engine's statistics. The player's age doesn't matter here.</summary>
    public static void SetEngineAnalytics() => Log.Info($"Statistics of the engine: {(isGDPRorCCPAOut() ? "off" : "on")}");
}
