namespace Fernhallow;

/// <summary>Analytics events. <see cref="Analytics"/> collects them, even before the service is ready.</summary>
public sealed partial class FirebaseManager
{
    private const string LastPause = "ApplicationQuitPause";

    /// <summary>Whether the village is loaded. The services don't start before.</summary>
    internal static Func<bool> HasVillage { get; set; } = static () => false;

    /// <summary>Returns the number of the tutorial step that was finished last. Null before the first step is finished.</summary>
    internal static Func<int?> LastStep { get; set; } = static () => null;

    public static bool analyticsInitialized => Analytics.IsReady;

    /// <summary>Events that were collected before the service was ready.</summary>
    public static List<(string Name, (string Name, object Value)[] Parameters)> FIFOEvents => Analytics.WaitingEvents;

    public static List<(string Name, string Value)> FIFOProperties => Analytics.WaitingProperties;

    /// <summary>ID of the signed-in player, for analytics.</summary>
    public static string UserID { get => Analytics.UserId; set => Analytics.UserId = value; }

    /// <summary>Whether the service may collect data by itself. False for children, and for players who have opted out.</summary>
    public static bool CollectsData => !CCPA.isMinor();

    /// <inheritdoc cref="Analytics.Send"/>
    public static void SendEvents(string eventName, IReadOnlyList<(string Name, object Value)>? parameters = null) =>
        Analytics.Send(eventName, parameters);

    public static void SetUserProperty(string property, string value) => Analytics.SetUserProperty(property, value);

    /// <summary>
    /// Reports that the main tutorial is over. Each write to the saved variable for the tutorial sends this event, so it can be sent more
    /// than once.
    /// </summary>
    public static void FTUE() => SendStep("true");

    public void EventLogin()
    {
        if (IsEnabled()) AnalyticsSender.Log("login", []);
    }

    public void GroupJoin(string groupName)
    {
        if (IsEnabled()) AnalyticsSender.Log("join_group", [("group_id", groupName)]);
    }

    public void SendEvent(string eventName, string subName, float value)
    {
        if (IsEnabled()) AnalyticsSender.Log(eventName, [(subName, (double)value)]);
    }

    /// <summary>Reports how long the start of the game took, and how much time has passed since the last session.</summary>
    public void AppStartEvent()
    {
        var now = Time.Device.GetLocalNow().DateTime;
        if (!NumberText.TryReadDate(Preferences.GetText(LastPause), out var last)) last = now;
        SendEvents("appStart",
            [("loadingTime", (now - startingAppTime).TotalSeconds), ("time_since_last_session", (now - last).TotalSeconds)]);
        Log.Info("appStart");
    }

    /// <summary>Reports the last finished step, if the player leaves the game during the main tutorial.</summary>
    private void SendFunnel()
    {
        if (!SaveManager.GetPersistentVariable(Guid.Parse(finishedTuto), false)) SendStep("false");
    }

    private static void SendStep(string complete)
    {
        if (LastStep() is not { } step) return;
        Preferences.Set(LastPause, NumberText.Of(Time.Device.GetLocalNow().DateTime));
        Preferences.Set("tutorialTracking", "true");
        SendEvents("FTUE", [("complete", complete), ("stepTutorial", (long)step)]);
    }
}
