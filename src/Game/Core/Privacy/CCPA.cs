namespace Fernhallow.Core;

/// <summary>What may be told about the player, and to whom.</summary>
public static class CCPA
{
    /// <summary>The preference with the player's age.</summary>
    internal const string AgeKey = "PlayerAge";

    /// <summary>Who is younger counts as a child.</summary>
    internal const int AdultAge = 16;

    /// <summary>False until the player has told it, or the game is for everybody.</summary>
    public static bool IsAgeKnown => Preferences.Has(AgeKey);

    /// <summary>Below the age limit, or opted out: nothing is told then.</summary>
    public static bool isMinor() => Preferences.GetInt(AgeKey, 99) < AdultAge || isGDPR() || isCCPA();

    public static bool isGDPR() => Preferences.GetInt("GDPROut") != 0;

    public static bool isCCPA() => Preferences.GetInt("CCPAOut") != 0;

    public static bool isGDPRorCCPAOut() => isGDPR() || isCCPA();

    public static void GDPROptOut(bool value)
    {
        Preferences.Set("GDPROut", value ? 1 : 0);
        SetEngineAnalytics();
    }

    public static void CCPAOptOut(bool value)
    {
        Preferences.Set("CCPAOut", value ? 1 : 0);
        SetEngineAnalytics();
    }

    /// <summary>Age does not enter here: only a player's own "no" counts.</summary>
    public static void SetEngineAnalytics() => Log.Info($"Statistics of the engine: {(isGDPRorCCPAOut() ? "off" : "on")}");
}
