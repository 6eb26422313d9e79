namespace Fernhallow;

/// <summary>Reports an event that has only a name.</summary>
public static class AnalyticsHelper
{
    public static void CustomEvent(string name)
    {
        if (CCPA.isMinor()) return;
        FirebaseManager.SendEvents(name, []);
        Log.Info($"{name} - {(Statistics.IsReady ? "Ok" : "Waiting")}");
    }
}
