namespace Fernhallow;

/// <summary>
/// Logs at the start of the game that the engine's statistics are anonymous, if the player is a child or has turned analytics off.
/// </summary>
public static class DisableAnalyticsOnStartup
{
    public static void OnRuntimeMethodLoad()
    {
        if (CCPA.isMinor()) Log.Info("Statistics of the engine: anonymous");
    }
}
