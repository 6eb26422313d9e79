/*
 * Receives push messages for this device and keeps the token by which they are addressed.
 * InitializeMessaging makes the Messaging object, plans a late look at the token, joins the topic
 * and, if the service has an address, starts Listen, which hands what arrives to
 * OnMessageReceived. A null _messages means that messaging is off: asking for the token or
 * changing a topic then does nothing. EndMessaging returns to that state.
 */
namespace Fernhallow.Online;

public sealed partial class FirebaseManager
{
    private const float TokenPatience = 5;

    /// <summary>Of the game's makers: only what they have signed can carry more than words.</summary>
    public string messagesKey { get; set; } = global::Firebase.KeysFile.MessagesKey;

    /// <summary>
    /// The look at the token that InitializeMessaging plans; it is stopped as soon as a token
    /// arrives or messaging ends.
    /// </summary>
    private Routine? tokenRequest;
    private Messaging? _messages;

    /// <summary>By which messages find this device. It never reaches a log.</summary>
    public static string? tokenCM { get; private set; }

    public static void SubscribeNotification(string topic) => Scenes.The<FirebaseManager>()?.Subscribe(topic, isOn: true);

    public static void UnsubscribeNotification(string topic) => Scenes.The<FirebaseManager>()?.Subscribe(topic, isOn: false);

    public void ToggleTokenOnInit() => Messaging.TokenOnInit = !Messaging.TokenOnInit;

    /// <param name="showToast">Tells a tester that it has come.</param>
    public void GetCMToken(bool showToast)
    {
        Log.Info("GetCMToken");
        if (_messages == null) return;
        tokenCM = _messages.Token;
        const string done = "Firebase Cloud Messaging token generated.";
        if (showToast) Toast.Show(done);
        else Log.Info(done);
    }

    public void OnTokenReceived(object? sender, string token)
    {
        tokenRequest?.Stop();
        Log.Info("Received Registration Token");
        tokenCM = token;
    }

    /// <summary>Carries codes for testers, if the message is signed by the game's makers.</summary>
    internal void OnMessageReceived(PushMessage message)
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
            // Codes are redeemed when three things hold: the key fits, the message is signed and
            // CheatsManager is subscribed. Without one of them the entry is merely logged.
            if (key == "cheats" && message.IsSigned && CheatsManager.IsSubscribed)
                CheatsManager.RedeemJSONCheats(value, message.Data.GetValueOrDefault("cheatCounter"));
            Log.Info($"  {key}: {value}");
        }
    }

    private void InitializeMessaging()
    {
        _messages = new Messaging(messagesKey);
        // Set before OnTokenReceived may run below, which stops this routine; in the other order
        // the request would outlive the token it waits for.
        tokenRequest = Run(AskForToken());
        if (Messaging.TokenOnInit) OnTokenReceived(this, _messages.Token);
        Subscribe(topic, isOn: true);
        Log.Info("Firebase Messaging Initialized");
        if (ServiceAddresses.IsSet(Messaging.Service)) Ask(ending => Listen(_messages, ending));
        MessagingInitialized = true;
    }

    private void EndMessaging()
    {
        tokenRequest?.Stop();
        _messages = null;
        tokenCM = null;
    }

    private IEnumerator<Wait> AskForToken()
    {
        yield return Wait.Seconds(TokenPatience);
        GetCMToken(false);
    }

    /// <summary>Each question is answered as soon as there is something to say.</summary>
    private IEnumerator<Wait> Listen(Messaging messages, CancellationToken ending)
    {
        while (true)
        {
            var next = messages.Next(ending);
            yield return Wait.For(next);
            // A failed or cancelled question is not read, since Result would throw; it leads to
            // the same pause of 30 seconds as an empty answer. After messages the next question
            // follows at once.
            if (next.IsCompletedSuccessfully && next.Result.Count > 0)
            {
                foreach (var message in next.Result) OnMessageReceived(message);
            }
            else yield return Wait.RealSeconds(30);
        }
    }

    private void Subscribe(string topic, bool isOn)
    {
        if (_messages == null) return;
        Finish(_messages.Subscribe(topic, isOn), task => LogTaskCompletion(task, isOn ? "SubscribeAsync" : "UnsubscribeAsync"));
    }
}
