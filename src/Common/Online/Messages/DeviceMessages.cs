namespace Fernhallow;

/// <summary>Receives push messages from the developer, as long as the component exists.</summary>
/// <param name="publicKey">Checks the signatures of messages. Only signed messages can contain codes.</param>
/// <param name="topic">Topic of the messages that this device receives.</param>
internal sealed class DeviceMessages(string publicKey, string topic) : Component
{
    private const float TokenRetrySeconds = 5;

    private readonly Messaging _messages = new(publicKey);
    private Routine? _tokenRequest;

    internal void Subscribe(string topic, bool isOn) => Run(LogCompletion(_messages.Subscribe(topic, isOn), isOn));

    /// <param name="showToast">True to tell a tester on the screen that the token has arrived.</param>
    internal void AskForToken(bool showToast)
    {
        FirebaseManager.tokenCM = _messages.Token;
        const string done = "Firebase Cloud Messaging token generated.";
        if (showToast) Toast.Show(done);
        else Log.Info(done);
    }

    internal void StopAskingForToken() => _tokenRequest?.Stop();

    protected override void OnCreated()
    {
        _tokenRequest = Run(RetryToken());
        if (Messaging.TokenOnInit) FirebaseManager.Instance.OnTokenReceived(this, _messages.Token);
        Subscribe(topic, isOn: true);
        Log.Info("Firebase Messaging Initialized");
        if (ServiceAddresses.IsSet(Messaging.Service)) Run(ReceiveMessages());
    }

    protected override void OnDestroyed() => FirebaseManager.tokenCM = null;

    /// <summary>Logs a message. If the message is signed by the developer, its codes for testers are redeemed.</summary>
    private static void OnMessageReceived(PushMessage message)
    {
        Log.Info("Received a new message");
        if (message.Notification is { } shown)
        {
            Log.Info("title: " + shown.Title);
            Log.Info("body: " + shown.Body);
            if (shown.Channel.Length > 0) Log.Info("android channel_id: " + shown.Channel);
        }
        if (message.From.Length > 0) Log.Info("from: " + message.From);
        if (message.Link.Length > 0) Log.Info("link: " + message.Link);
        if (message.Data.Count == 0) return;
        Log.Info("data:");
        foreach (var (key, value) in message.Data)
        {
            if (key == "cheats" && message.IsSigned && CheatsManager.IsSubscribed)
                CheatsManager.RedeemJSONCheats(value, message.Data.GetValueOrDefault("cheatCounter"));
            Log.Info($"  {key}: {value}");
        }
    }

    private static IEnumerator<Wait> LogCompletion(Task work, bool isOn)
    {
        yield return Wait.For(work);
        FirebaseManager.Instance.LogTaskCompletion(work, isOn ? "SubscribeAsync" : "UnsubscribeAsync");
    }

    private static IEnumerator<Wait> RetryToken()
    {
        yield return Wait.Seconds(TokenRetrySeconds);
        FirebaseManager.Instance.GetCMToken(false);
    }

    /// <summary>Requests one message after another. The service answers each request as soon as there is a message.</summary>
    private IEnumerator<Wait> ReceiveMessages()
    {
        while (true)
        {
            var next = _messages.Next(CancellationToken);
            yield return Wait.For(next);
            if (next.IsCompletedSuccessfully && next.Result.Count > 0)
            {
                foreach (var message in next.Result) OnMessageReceived(message);
            }
            else yield return Wait.RealSeconds(30);
        }
    }
}
