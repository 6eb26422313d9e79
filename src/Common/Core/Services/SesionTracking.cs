using System.Globalization;

namespace Fernhallow;

/// <summary>Counts how often the game was started. Events about the use of the game contain this number.</summary>
public sealed class SesionTracking : Component
{
    internal const string gameSessionSaveKey = "abcdd26a-7807-44bd-b4f2-a3000059b1a2";
    private const float Delay = 0.3f;

    public event Action? OnInitialized;

    public static SesionTracking Instance => Scenes.TheOrNew<SesionTracking>();

    public int GameSession
    {
        get => SaveManager.GetPersistentVariable(gameSessionSaveKey, 0);
        set => SaveManager.SetPersistentVariable(gameSessionSaveKey, value);
    }

    public bool Initialized { get; private set; }

    /// <summary>Sends an event if the session has begun. Otherwise logs an error.</summary>
    /// <param name="error">Text of the error.</param>
    public static void Send(string eventName, string error, params ReadOnlySpan<(string Name, object Value)> parameters) =>
        SendAndLog(eventName, error, "", parameters);

    /// <inheritdoc cref="Send"/>
    /// <param name="line">Text that is logged when the event is sent.</param>
    public static void SendAndLog(
        string eventName, string error, string line, params ReadOnlySpan<(string Name, object Value)> parameters)
    {
        if (!Instance.Initialized)
        {
            Log.Error(error);
            return;
        }
        if (line.Length > 0) Log.Info(line);
        var data = new Dictionary<string, object>();
        foreach (var (name, value) in parameters) data.Add(name, value);
        ZVAnalyticsAdapter.SendEvent(eventName, data);
    }

    protected override void OnCreated()
    {
        if (Instance == this) Owner.KeepAcrossScenes();
        else Owner.Destroy();
    }

    protected override void OnStarted() => Run(Begin());

    private IEnumerator<Wait> Begin()
    {
        yield return Wait.Seconds(Delay);
        if (!Loop.IsRestart || GameSession == 0) SendStart(); // the game also restarts to restore a save, which is no new session
        Initialized = true;
        OnInitialized.Raise();
    }

    private void SendStart()
    {
        GameSession++;
        Log.Info(("Sending GameStart event, version: " + App.Version + " session: " + GameSession.ToString(CultureInfo.InvariantCulture))
            .SetColor(new Color(0, 1, 1)));
        ZVAnalyticsAdapter.SendEvent("GameStart", new Dictionary<string, object> { ["version"] = App.Version, ["session"] = GameSession });
    }
}
