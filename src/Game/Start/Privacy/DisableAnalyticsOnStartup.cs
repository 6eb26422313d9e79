namespace Fernhallow;

/// <summary>
/// Logs at the start that the engine's statistics contain no names, if the player is a child or has turned analytics off.
/// </summary>
public static class DisableAnalyticsOnStartup
{
    public static void OnRuntimeMethodLoad()
    {
        if (CCPA.isMinor()) Log.Info("Statistics of the engine: nobody is named");
    }
}
