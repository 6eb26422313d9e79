namespace Fernhallow.Online;

/// <summary>Where reported events end. Without an address in the settings they go to the log and nowhere else.</summary>
[Seam("sign-in, remote settings, messages and the sending itself")]
public static class FirebaseManager
{
    private static readonly ResetAtRestart _reset = new(() => OnEvent = null);

    /// <summary>For tests and developers: each event with its parameters.</summary>
    public static event Action<string, IReadOnlyList<(string Name, string Value)>>? OnEvent;

    public static void SendEvents(string eventName, IReadOnlyList<(string Name, string Value)> parameters)
    {
        if (CCPA.isMinor()) return;
        Log.Info($"Event {eventName} {string.Join(", ", parameters.Select(static p => $"{p.Name}={p.Value}"))}");
        OnEvent.Raise(eventName, parameters);
    }

    public static void SetUserProperty(string property, string value)
    {
        if (!CCPA.isMinor()) Log.Info($"Property {property}={value}");
    }
}
