namespace Fernhallow.Online;

public sealed partial class FirebaseManager
{
    /// <summary>Holds what listens to services. It goes when the player says no.</summary>
    private SceneObject? _listeners;

    /// <summary>By which messages find this device. It never reaches a log.</summary>
    public static string? tokenCM { get; internal set; }

    /// <summary>What a setting is as long as nobody has set it elsewhere.</summary>
    public IReadOnlyDictionary<string, object> RemoteDefaults { get; private set; } = new Dictionary<string, object>();

    public static void SubscribeNotification(string topic) => Scenes.The<DeviceMessages>()?.Subscribe(topic, isOn: true);

    public static void UnsubscribeNotification(string topic) => Scenes.The<DeviceMessages>()?.Subscribe(topic, isOn: false);

    public void ToggleTokenOnInit() => Messaging.TokenOnInit = !Messaging.TokenOnInit;

    /// <param name="showToast">Tells a tester that it has come.</param>
    public void GetCMToken(bool showToast)
    {
        Log.Info("GetCMToken");
        Scenes.The<DeviceMessages>()?.AskForToken(showToast);
    }

    public void OnTokenReceived(object? sender, string token)
    {
        Scenes.The<DeviceMessages>()?.StopAskingForToken();
        Log.Info("Received Registration Token");
        tokenCM = token;
    }

    /// <summary>Hears what is written about this device in the database.</summary>
    public void InitializeDatabase()
    {
        Add(new DeviceSettings());
        DatabaseInitialized = true;
    }

    private void InitializeMessaging()
    {
        Add(new DeviceMessages(global::Firebase.KeysFile.MessagesKey, topic));
        MessagingInitialized = true;
    }

    private void InitializeRemoteConfig()
    {
        RemoteDefaults = new Dictionary<string, object>
        {
            ["config_test_string"] = "default local string", ["config_test_int"] = 1,
            ["config_test_float"] = 1.0, ["config_test_bool"] = false,
        };
        DebugLog("RemoteConfig configured and ready!");
        RemoteConfigInitialized = true;
    }

    private void Add(Component listener)
    {
        if (_listeners == null) Owner.Children.Add(_listeners = new SceneObject("Listeners"));
        _listeners.Components.Add(listener);
    }

    private void EndListening()
    {
        _listeners?.Active = false; // at once
        _listeners?.Destroy();
        _listeners = null;
        Messaging.ForgetToken();
    }
}
