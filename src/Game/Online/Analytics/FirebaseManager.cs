using System.Globalization;

namespace Fernhallow.Online;

/// <summary>Where reported events end. There is no service behind it yet: they go to the log and nowhere else.</summary>
[Seam("sign-in, remote settings, messages and the sending itself")]
public sealed class FirebaseManager : Component
{
    private static readonly ResetAtRestart _reset = new(() =>
    {
        OnEvent = null;
        UserID = "";
    });

    /// <summary>For tests and developers: each event with its parameters.</summary>
    public static event Action<string, IReadOnlyList<(string Name, object Value)>>? OnEvent;

    public static bool analyticsInitialized => true;

    /// <summary>Of the signed-in player.</summary>
    public static string UserID { get; set; } = "";

    /// <summary>Whether the service may collect anything by itself: never about children and those who said no.</summary>
    public static bool CollectsData => !CCPA.isMinor();

    /// <param name="parameters">Texts, whole numbers (long) and numbers with a point (double): only numbers can be added up later.</param>
    public static void SendEvents(string eventName, IReadOnlyList<(string Name, object Value)>? parameters = null)
    {
        if (CCPA.isMinor()) return;
        (string Name, object Value)[] all =
        [
            ("timeStamp", NumberText.Of(Time.Device.GetLocalNow().DateTime)),
            ("Level", SaveManager.GetPersistentVariable("System", "Level", 0).ToString(CultureInfo.InvariantCulture)),
            ("userID", UserID),
            .. parameters ?? [],
        ];
        Log.Info($"Event {eventName} {string.Join(", ", all.Select(static p => $"{p.Name}={p.Value}"))}");
        OnEvent.Raise(eventName, all);
    }

    public static void SetUserProperty(string property, string value)
    {
        if (!CCPA.isMinor()) Log.Info($"Property {property}={value}");
    }
}
