using System.Globalization;

namespace Fernhallow;

/// <summary>
/// What the game counts about its use. Each event knows when it was, at which level and whose; nothing of a minor is taken. Until there
/// is somebody who counts, all of it waits here.
/// </summary>
public static class Analytics
{
    private static readonly ResetAtRestart _reset = new(static () =>
    {
        Clear();
        (UserId, _log, _setProperty) = ("", null, null);
    });

    private static Action<string, IReadOnlyList<(string Name, object Value)>>? _log;
    private static Action<string, string>? _setProperty;

    /// <summary>Each event with its parameters, as soon as it is told.</summary>
    public static event Action<string, IReadOnlyList<(string Name, object Value)>>? EventSent;

    /// <summary>Somebody counts them.</summary>
    public static bool IsReady => _log != null;

    /// <summary>Of the signed-in player.</summary>
    public static string UserId { get; set; } = "";

    public static List<(string Name, (string Name, object Value)[] Parameters)> WaitingEvents { get; } = [];

    public static List<(string Name, string Value)> WaitingProperties { get; } = [];

    /// <param name="parameters">Texts, whole numbers (long) and numbers with a point (double): only numbers can be added up later.</param>
    public static void Send(string eventName, IReadOnlyList<(string Name, object Value)>? parameters = null)
    {
        if (CCPA.isMinor()) return;
        var level = SaveManager.GetPersistentVariable("System", "Level", 0).ToString(CultureInfo.InvariantCulture);
        (string Name, object Value)[] all =
            [("timeStamp", NumberText.Of(Time.Device.GetLocalNow().DateTime)), ("Level", level), ("userID", UserId), .. parameters ?? []];
        if (_log != null) _log(eventName, all);
        else WaitingEvents.Add((eventName, all));
        Log.Info($"Event {eventName} {string.Join(", ", all.Select(static p => $"{p.Name}={p.Value}"))}");
        EventSent.Raise(eventName, all);
    }

    public static void SetUserProperty(string property, string value)
    {
        if (CCPA.isMinor()) return;
        if (_setProperty != null) _setProperty(property, value);
        else WaitingProperties.Add((property, value));
    }

    /// <summary>From now on everything goes there at once. What has waited is left to whoever calls this.</summary>
    internal static void Start(Action<string, IReadOnlyList<(string Name, object Value)>> log, Action<string, string> setProperty) =>
        (_log, _setProperty) = (log, setProperty);

    internal static void Clear()
    {
        WaitingEvents.Clear();
        WaitingProperties.Clear();
    }
}
