namespace Fernhallow;

/// <summary>Push messages to this device. <see cref="DeviceMessages"/> receives them.</summary>
public sealed partial class FirebaseManager
{
    /// <summary>Identifies this device for push messages. The token must never be logged.</summary>
    public static string? tokenCM { get; internal set; }

    public static void SubscribeNotification(string topic) => Scenes.The<DeviceMessages>()?.Subscribe(topic, isOn: true);

    public static void UnsubscribeNotification(string topic) => Scenes.The<DeviceMessages>()?.Subscribe(topic, isOn: false);

    public void ToggleTokenOnInit() => Messaging.TokenOnInit = !Messaging.TokenOnInit;

    /// <param name="showToast">True to tell a tester on the screen that the token has arrived.</param>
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

    private void InitializeMessaging()
    {
        Add(new DeviceMessages(global::Firebase.KeysFile.MessagesKey, topic));
        MessagingInitialized = true;
    }
}
