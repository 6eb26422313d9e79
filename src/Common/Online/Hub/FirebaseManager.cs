using System.Text;

namespace Fernhallow;

/// <summary>
/// The way to everything that is told to services or heard from them. Here it all begins and ends: not before the village stands, for only
/// then the player's age is known, and not at all for a minor. Each of the four has a part of its own, and somebody who does the work:
/// <list type="bullet">
/// <item>Sign-in: <see cref="SignInClient"/> knows who it is.</item>
/// <item>Statistics: <see cref="Analytics"/> collects them, <see cref="AnalyticsSender"/> sends them.</item>
/// <item>Messages: <see cref="DeviceMessages"/> hears them.</item>
/// <item>Settings: <see cref="DeviceSettings"/> hears them.</item>
/// </list>
/// </summary>
public sealed partial class FirebaseManager : Singleton<FirebaseManager>
{
    internal const int kMaxLogSize = 16382;

    private static readonly ResetAtRestart _reset = new(static () =>
    {
        firebaseAuth = null;
        firebaseUser = null;
        tokenCM = null;
        MessagingInitialized = DatabaseInitialized = RemoteConfigInitialized = waitingCloud = false;
    });

    private readonly StringBuilder logText = new();

    /// <summary>Holds what listens to services. It goes when the player says no.</summary>
    private SceneObject? _listeners;

    /// <summary>The age is known and the village stands.</summary>
    private bool _hasBegun;

    private bool _isAwake;

    public static bool MessagingInitialized { get; private set; }
    public static bool AnalyticsInitialized => Analytics.IsReady;
    public static bool DatabaseInitialized { get; private set; }
    public static bool RemoteConfigInitialized { get; private set; }

    public bool usesMessaging { get; set; }
    public bool usesAnalytics { get; set; } = true;
    public bool usesDatabase { get; set; }
    public bool usesRemoteConfig { get; set; }

    /// <summary>Of the messages that this device gets.</summary>
    public string topic { get; set; } = "TestTopic";

    /// <summary>Remembers that the first play is over.</summary>
    public string finishedTuto { get; set; } = "91e28a3b-9a88-47c6-8d8c-975327751534";

    public string FinishedTuto => finishedTuto;

    public AuthProvidersManager AuthProvidersManager { get; } = new();
    public FirebaseErrorHandler FirebaseErrorHandler { get; } = new();
    public FirebaseAnalyticsManager FirebaseAnalyticsManager { get; } = new();
    public DateTime startingAppTime { get; private set; }

    /// <summary>Of another kind until somebody has looked.</summary>
    public DependencyStatus dependencyStatus { get; private set; } = DependencyStatus.UnavailableOther;

    /// <summary>The last lines of <see cref="DebugLog"/>.</summary>
    public string LogText => logText.ToString();

    public bool IsEnabled() => !CCPA.isMinor();

    /// <summary>Readies the services, or silences them: it is called again with each answer about privacy.</summary>
    public void InitFirebase()
    {
        _hasBegun = true;
        if (!IsEnabled())
        {
            StopServices();
            return;
        }
        if (_isAwake || !CheckDependencies()) return;
        _isAwake = true;
        _ = ServiceAddresses.Of(SignInClient.Service); // read once, in the game's own thread
        if (usesRemoteConfig) InitializeRemoteConfig();
        if (usesMessaging) InitializeMessaging();
        if (usesAnalytics && !AnalyticsInitialized)
        {
            var isReady = AnalyticsInitialized;
            FirebaseAnalyticsManager.InitializeAnalytics(ref isReady);
            Run(AnalyticsSender.SendPeriodically());
        }
        if (usesDatabase) InitializeDatabase();
        CloudManager.Wake();
        InitializeAuth();
        Log.Info("its ok: " + AnalyticsInitialized);
    }

    public void DebugLog(string s)
    {
        Log.Info(s);
        logText.Append(s).Append('\n');
        while (logText.Length > kMaxLogSize)
        {
            var end = LogText.IndexOf('\n', StringComparison.Ordinal);
            logText.Remove(0, end + 1);
        }
    }

    /// <returns>Whether it has ended well.</returns>
    public bool LogTaskCompletion(Task task, string operation)
    {
        if (task.IsCanceled) Log.Info(operation + " canceled.");
        else if (task.IsFaulted)
        {
            Log.Info(operation + " encounted an error.");
            foreach (var fault in task.Exception!.Flatten().InnerExceptions) Log.Info(fault.Message);
        }
        else if (task.IsCompleted) Log.Info(operation + " completed");
        return task.IsCompletedSuccessfully;
    }

    /// <summary>Goes on in the game's own thread when work on another one has ended, well or not.</summary>
    internal void Finish<T>(T work, Action<T> then) where T : Task => Run(Await(work, then));

    /// <summary>Looks until all is well: whoever has run out of disk can make room.</summary>
    internal bool CheckDependencies()
    {
        if (dependencyStatus == DependencyStatus.Available) return true;
        try
        {
            Directory.CreateDirectory(App.PersistentFolder);
            using var probe = File.Create(Path.Combine(App.PersistentFolder, "services.probe"), 1, FileOptions.DeleteOnClose);
            dependencyStatus = DependencyStatus.Available;
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            if (dependencyStatus == DependencyStatus.UnavailablePermission) return false; // told before
            dependencyStatus = DependencyStatus.UnavailablePermission;
            Log.Error("Could not resolve all Firebase dependencies: " + dependencyStatus);
        }
        return dependencyStatus == DependencyStatus.Available;
    }

    protected override void OnStarted()
    {
        startingAppTime = Time.Device.GetLocalNow().DateTime;
        Listen(() => CCPA.Answered += OnAnswered, () => CCPA.Answered -= OnAnswered);
        Run(Begin());
    }

    protected override void OnFocus(bool gained)
    {
        if (gained) SendEvents("OnFocusApp");
        else SendFunnel();
        AnalyticsSender.Send(now: true);
    }

    protected override void OnQuit()
    {
        firebaseAuth?.RetryStorage();
        if (AnalyticsInitialized) AnalyticsSender.Close();
        SendFunnel();
        base.OnQuit();
    }

    protected override void OnDestroyed()
    {
        if (Scenes.The<FirebaseManager>() is not { } other || other == this) EndAuth();
    }

    private static IEnumerator<Wait> Await<T>(T work, Action<T> then) where T : Task
    {
        yield return Wait.For(work);
        then(work);
    }

    private void OnAnswered()
    {
        if (_hasBegun) InitFirebase();
    }

    /// <summary>Nothing more is asked or told, and what was kept for the services is forgotten. Who was signed in is so again as soon as
    /// the player allows it.</summary>
    private void StopServices()
    {
        Analytics.Clear();
        AnalyticsSender.Clear();
        _isAwake = false;
        EndListening();
        EndAuth();
        AuthStateChanged();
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
        Messaging.DeleteToken();
    }

    private IEnumerator<Wait> Begin()
    {
        yield return Wait.Until(static () => HasVillage());
        FirebaseAnalyticsManager.SendEngineAnalitics("AppStart");
        InitFirebase();
    }
}
