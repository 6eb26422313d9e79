namespace Fernhallow;

/// <summary>What is counted; <see cref="Analytics"/> collects it, also before anybody counts.</summary>
public sealed partial class FirebaseManager
{
    private const string LastPause = "ApplicationQuitPause";

    /// <summary>Whether the player has come to the village: before that nothing is told.</summary>
    internal static Func<bool> HasVillage { get; set; } = static () => false;

    /// <summary>The number of the tutorial step that finished last; null before the first one.</summary>
    internal static Func<int?> LastStep { get; set; } = static () => null;

    public static bool analyticsInitialized => Analytics.IsReady;

    /// <summary>What was told before the service was ready.</summary>
    public static List<(string Name, (string Name, object Value)[] Parameters)> FIFOEvents => Analytics.WaitingEvents;

    public static List<(string Name, string Value)> FIFOProperties => Analytics.WaitingProperties;

    /// <summary>Of the signed-in player.</summary>
    public static string UserID { get => Analytics.UserId; set => Analytics.UserId = value; }

    /// <summary>Whether the service may collect anything by itself: never about children and those who said no.</summary>
    public static bool CollectsData => !CCPA.isMinor();

    /// <inheritdoc cref="Analytics.Send"/>
    public static void SendEvents(string eventName, IReadOnlyList<(string Name, object Value)>? parameters = null) =>
        Analytics.Send(eventName, parameters);

    public static void SetUserProperty(string property, string value) => Analytics.SetUserProperty(property, value);

    /// <summary>The first play is over; told with every later write of that, too.</summary>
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

    /// <summary>How long the start took, and how long nobody played.</summary>
    public void AppStartEvent()
    {
        var now = Time.Device.GetLocalNow().DateTime;
        if (!NumberText.TryReadDate(Preferences.GetText(LastPause), out var last)) last = now;
        SendEvents("appStart",
            [("loadingTime", (now - startingAppTime).TotalSeconds), ("time_since_last_session", (now - last).TotalSeconds)]);
        Log.Info("appStart");
    }

    /// <summary>Whoever leaves during the first play: after which step?</summary>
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
