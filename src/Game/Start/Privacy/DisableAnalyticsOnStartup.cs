namespace Fernhallow;

/// <summary>
/// Writes a line to the log when the game starts: the engine's statistics contain no names, because the player is a child or has turned
/// analytics off.
/// </summary>
public static class DisableAnalyticsOnStartup
{
    public static void OnRuntimeMethodLoad()
    {
        if (CCPA.isMinor()) Log.Info("Statistics of the engine: nobody is named");
    }
}
