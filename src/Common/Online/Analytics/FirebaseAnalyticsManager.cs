namespace Fernhallow;

/// <summary>Starts the analytics service, and sends the events that were queued before.</summary>
public sealed class FirebaseAnalyticsManager
{
    private static readonly TimeSpan _sessionEnds = TimeSpan.FromMinutes(30);

    public static void SendPendingEvents()
    {
        foreach (var (name, parameters) in FirebaseManager.FIFOEvents) AnalyticsSender.Log(name, parameters);
        FirebaseManager.FIFOEvents.Clear();
    }

    public static void SendPendingUserProperties()
    {
        foreach (var (name, value) in FirebaseManager.FIFOProperties) AnalyticsSender.SetUserProperty(name, value);
        FirebaseManager.FIFOProperties.Clear();
    }

    /// <summary>Sends an event of the engine. For children, nothing is sent.</summary>
    public static void SendEngineAnalitics(string EventName, IReadOnlyDictionary<string, object>? Data = null)
    {
        if (CCPA.isMinor()) return;
        var values = Data ?? new Dictionary<string, object>();
        AnalyticsSender.Log("engine:" + EventName, [.. values.Select(static d => (d.Key, d.Value))]);
    }

    public static void SendEngineAnalitics(string EventName, Vector3 Data) => SendEngineAnalitics(
        EventName, new Dictionary<string, object> { ["x"] = (double)Data.X, ["y"] = (double)Data.Y, ["z"] = (double)Data.Z });

    public void InitializeAnalytics(ref bool analyticsInitialized)
    {
        if (CCPA.isMinor()) return;
        AnalyticsSender.Open();
        if (AnalyticsSender.IsOn) SetPlayerProperties();
        Analytics.Start(AnalyticsSender.Log, AnalyticsSender.SetUserProperty);
        analyticsInitialized = true;
        Log.Info("Firebase Analitics Initialized");
        var id = Guid.Parse(FirebaseManager.Instance.FinishedTuto);
        if (SaveManager.GetPersistentVariableBase(id) is { } finished && !finished.GetValue<bool>())
            finished.ChangeVariableEvent += FirebaseManager.FTUE;
        FirebaseManager.SendEvents("OnOpenApp");
        SendPendingEvents();
        SendPendingUserProperties();
    }

    /// <summary>
    /// Sends the player's properties. It is called only if there is a service, because reading the system's time zones takes some time.
    /// </summary>
    private static void SetPlayerProperties()
    {
        AnalyticsSender.SetUserProperty("sign_up_method", "Google");
        AnalyticsSender.SetUserId(FirebaseManager.UserID);
        AnalyticsSender.SetUserProperty("userTimeZone", Offset(TimeZoneInfo.Local.BaseUtcOffset));
        AnalyticsSender.SetUserProperty("Language", LanguageDetect.GetISODevice());
        AnalyticsSender.SetSessionTimeout(_sessionEnds);
    }

    /// <summary>Formats the offset of a time zone, such as "-05:00:00" or "05:30:00".</summary>
    internal static string Offset(TimeSpan offset) => offset.ToString("c", System.Globalization.CultureInfo.InvariantCulture);
}
