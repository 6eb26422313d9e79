using System.Text;

namespace Fernhallow;

/// <summary>
/// Gives access to the online services, and starts and stops them. They start when the village is loaded, because the player's age isn't
/// known before. For children, they never start. There are four services: <list type="bullet"> <item>Accounts: <see cref="SignInClient"/>
/// signs the player in.</item> <item>Analytics: <see cref="Analytics"/> collects events, and <see cref="AnalyticsSender"/> sends
/// them.</item> <item>Messages: <see cref="DeviceMessages"/> receives them.</item> <item>Settings: <see cref="DeviceSettings"/> receives
/// them.</item> </list>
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

    /// <summary>The object with the components that receive data from services. It is destroyed when the player opts out.</summary>
    private SceneObject? _listeners;

    /// <summary>Whether the village is loaded, and the player's age is known.</summary>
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

    /// <summary>Topic of the push messages that this device receives.</summary>
    public string topic { get; set; } = "TestTopic";

    /// <summary>ID of the saved variable that says whether the main tutorial is over.</summary>
    public string finishedTuto { get; set; } = "91e28a3b-9a88-47c6-8d8c-975327751534";

    public string FinishedTuto => finishedTuto;

    public AuthProvidersManager AuthProvidersManager { get; } = new();
    public FirebaseErrorHandler FirebaseErrorHandler { get; } = new();
    public FirebaseAnalyticsManager FirebaseAnalyticsManager { get; } = new();
    public DateTime startingAppTime { get; private set; }

    /// <summary>The result of the last check. <see cref="DependencyStatus.UnavailableOther"/> before the first check.</summary>
    public DependencyStatus dependencyStatus { get; private set; } = DependencyStatus.UnavailableOther;

    /// <summary>The last lines that were written with <see cref="DebugLog"/>.</summary>
    public string LogText => logText.ToString();

    public bool IsEnabled() => !CCPA.isMinor();

    /// <summary>
    /// Starts the services, or stops them if the player has opted out. It is called again after each answer about privacy.
    /// </summary>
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
        _ = ServiceAddresses.Of(SignInClient.Service); // reads the addresses on the main thread, before requests on other threads need them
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

    /// <returns>Whether the task has succeeded.</returns>
    public bool LogTaskCompletion(Task task, string operation)
    {
        if (task.IsCanceled) Log.Info(operation + " canceled.");
        else if (task.IsFaulted)
        {
            Log.Info(operation + " encounted an error.");
            foreach (var exception in task.Exception!.Flatten().InnerExceptions) Log.Info(exception.Message);
        }
        else if (task.IsCompleted) Log.Info(operation + " completed");
        return task.IsCompletedSuccessfully;
    }

    /// <summary>Calls <paramref name="then"/> on the main thread when a task has ended, even if it has failed.</summary>
    internal void Finish<T>(T work, Action<T> then) where T : Task => Run(Await(work, then));

    /// <summary>
    /// Checks whether the services can write to the player's folder. After a failure, the next call checks it again, because the player may
    /// have freed some space on the disk.
    /// </summary>
    internal bool CheckDependencies()
    {
        if (dependencyStatus == DependencyStatus.Available) return true;
        try
        {
            Directory.CreateDirectory(App.PersistentFolder);
            using var probe = File.Create(Path.Combine(App.PersistentFolder, "services.probe"), 1, FileOptions.DeleteOnClose);
            dependencyStatus = DependencyStatus.Available;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            if (dependencyStatus == DependencyStatus.UnavailablePermission) return false; // this error was logged before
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

    /// <summary>
    /// Stops all services, and deletes the data that is waiting for them. The player's session is kept: if the player allows the services
    /// later, the player is signed in again.
    /// </summary>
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
        _listeners?.Active = false; // stops the components now, because they are destroyed only at the end of the frame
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
