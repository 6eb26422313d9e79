namespace Fernhallow;

/// <summary>Before anything is told: what the engine itself reports about a child names no player.</summary>
public static class DisableAnalyticsOnStartup
{
    public static void OnRuntimeMethodLoad()
    {
        if (CCPA.isMinor()) Log.Info("Statistics of the engine: nobody is named");
    }
}
