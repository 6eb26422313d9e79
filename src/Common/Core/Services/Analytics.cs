using System.Globalization;

namespace Fernhallow;

/// <summary>
/// Collects events about the use of the game. Each event contains the time, the player's level and the user's id. Nothing is collected
/// about minors. Events wait here until <see cref="Start"/> connects a service.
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

    /// <summary>Raised for each event, with its parameters.</summary>
    public static event Action<string, IReadOnlyList<(string Name, object Value)>>? EventSent;

    /// <summary>Whether a service receives the events.</summary>
    public static bool IsReady => _log != null;

    /// <summary>Id of the signed-in player. Empty if the player isn't signed in.</summary>
    public static string UserId { get; set; } = "";

    public static List<(string Name, (string Name, object Value)[] Parameters)> WaitingEvents { get; } = [];

    public static List<(string Name, string Value)> WaitingProperties { get; } = [];

    /// <param name="parameters">Texts, integers (long) or decimal numbers (double). Numbers should not be sent as text, because the service
    /// can't add up texts.</param>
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

    /// <summary>
    /// Passes every later event and property to these callbacks immediately. The caller must send <see cref="WaitingEvents"/> and
    /// <see cref="WaitingProperties"/> itself.
    /// </summary>
    internal static void Start(Action<string, IReadOnlyList<(string Name, object Value)>> log, Action<string, string> setProperty) =>
        (_log, _setProperty) = (log, setProperty);

    internal static void Clear()
    {
        WaitingEvents.Clear();
        WaitingProperties.Clear();
    }
}
