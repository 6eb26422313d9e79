namespace Fernhallow;

/// <summary>Sends analytics events without parameters.</summary>
public static class AnalyticsHelper
{
    /// <summary>Whether the result of each event is logged.</summary>
    public const bool DebugResult = true;

    public static void CustomEvent(string name)
    {
        if (CCPA.isMinor()) return;
        FirebaseManager.SendEvents(name, []);
        if (DebugResult) Log.Info($"{name} - {(Analytics.IsReady ? "Ok" : "Waiting")}");
    }
}
