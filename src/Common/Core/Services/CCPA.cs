namespace Fernhallow;

/// <summary>What may be told about the player, and to whom.</summary>
public static class CCPA
{
    /// <summary>The preference with the player's age.</summary>
    internal const string AgeKey = "PlayerAge";

    /// <summary>Who is younger counts as a child.</summary>
    internal const int AdultAge = 16;

    /// <summary>The player has answered something about privacy. It holds from now on, also when it takes an earlier answer back: whatever
    /// depends on it listens here.</summary>
    public static event Action? Answered;

    /// <summary>False until the player has told it, or the game is for everybody.</summary>
    public static bool IsAgeKnown => Preferences.Has(AgeKey);

    /// <summary>By age alone; whoever has opted out may be a grown-up.</summary>
    public static bool IsChild => Preferences.GetInt(AgeKey, 99) < AdultAge;

    /// <summary>Below the age limit, or opted out: nothing is told then.</summary>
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

    /// <summary>Age does not enter here: only a player's own "no" counts.</summary>
    public static void SetEngineAnalytics() => Log.Info($"Statistics of the engine: {(isGDPRorCCPAOut() ? "off" : "on")}");
}
