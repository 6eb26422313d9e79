namespace Fernhallow;

/// <summary>Reports an event that has only a name.</summary>
public static class AnalyticsHelper
{
    /// <summary>Tells in the log what became of an event.</summary>
    public const bool DebugResult = true;

    public static void CustomEvent(string name)
    {
        if (CCPA.isMinor()) return;
        FirebaseManager.SendEvents(name, []);
        if (DebugResult) Log.Info($"{name} - {(Analytics.IsReady ? "Ok" : "Waiting")}");
    }
}
