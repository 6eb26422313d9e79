namespace Fernhallow.Core;

/// <summary>What may be told about the player, and to whom.</summary>
public static class CCPA
{
    private const int AdultAge = 16;

    /// <summary>Below the age limit, or opted out: nothing is told then.</summary>
    public static bool isMinor() => Preferences.GetInt("PlayerAge", 99) < AdultAge || isGDPR() || isCCPA();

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

    /// <summary>The engine itself collects nothing; only the log tells that it might not.</summary>
    public static void SetEngineAnalytics() => Log.Info($"Statistics of the engine: {(isGDPRorCCPAOut() ? "off" : "on")}");
}
