using System.Globalization;

namespace Fernhallow.Online;

public sealed partial class FirebaseManager
{
    private const string LastPause = "ApplicationQuitPause";

    /// <summary>For tests and developers: each event with its parameters, as soon as it is told.</summary>
    public static event Action<string, IReadOnlyList<(string Name, object Value)>>? OnEvent;

    public static bool analyticsInitialized { get => AnalyticsInitialized; internal set => AnalyticsInitialized = value; }

    /// <summary>What was told before the service was ready.</summary>
    public static List<(string Name, (string Name, object Value)[] Parameters)> FIFOEvents { get; } = [];

    public static List<(string Name, string Value)> FIFOProperties { get; } = [];

    /// <summary>Of the signed-in player.</summary>
    public static string UserID { get; set; } = "";

    /// <summary>Whether the service may collect anything by itself: never about children and those who said no.</summary>
    public static bool CollectsData => !CCPA.isMinor();

    /// <param name="parameters">Texts, whole numbers (long) and numbers with a point (double): only numbers can be added up later.</param>
    public static void SendEvents(string eventName, IReadOnlyList<(string Name, object Value)>? parameters = null)
    {
        if (CCPA.isMinor()) return;
        var level = SaveManager.GetPersistentVariable("System", "Level", 0).ToString(CultureInfo.InvariantCulture);
        (string Name, object Value)[] all =
            [("timeStamp", NumberText.Of(Time.Device.GetLocalNow().DateTime)), ("Level", level), ("userID", UserID), .. parameters ?? []];
        if (AnalyticsInitialized) EventPost.Log(eventName, all);
        else FIFOEvents.Add((eventName, all));
        Log.Info($"Event {eventName} {string.Join(", ", all.Select(static p => $"{p.Name}={p.Value}"))}");
        OnEvent.Raise(eventName, all);
    }

    public static void SetUserProperty(string property, string value)
    {
        if (CCPA.isMinor()) return;
        if (AnalyticsInitialized) EventPost.SetUserProperty(property, value);
        else FIFOProperties.Add((property, value));
    }

    /// <summary>The first play is over; told with every later write of that, too.</summary>
    public static void FTUE() => SendStep("true");

    public void EventLogin()
    {
        if (IsEnabled()) EventPost.Log("login", []);
    }

    public void GroupJoin(string groupName)
    {
        if (IsEnabled()) EventPost.Log("join_group", [("group_id", groupName)]);
    }

    public void SendEvent(string eventName, string subName, float value)
    {
        if (IsEnabled()) EventPost.Log(eventName, [(subName, (double)value)]);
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
        if (TutorialManager.LastFinishedBlock is not { } step) return;
        Preferences.Set(LastPause, NumberText.Of(Time.Device.GetLocalNow().DateTime));
        Preferences.Set("tutorialTracking", "true");
        SendEvents("FTUE", [("complete", complete), ("stepTutorial", (long)step.Order)]);
    }
}
