/*
 * Holds references to the services and hands them out through static properties, which give null
 * if the locator or the service is absent. OnCreated fills the references that are still empty
 * from the objects below its owner. OnStarted then calls Init on four of the services in a fixed
 * order, so these must be set by then.
 */
namespace Fernhallow;

/// <summary>Gives access to the framework's services: <c>Zelt.AudioManager?.PlaySoundOneShotByName(…)</c>.</summary>
public sealed class Zelt : Component
{
    public NotificationManager? notificationManager { get; set; }
    public ShareManager? share { get; set; }
    public CheatsManager? cheatsManager { get; set; }
    public FirebaseManager? firebaseManager { get; set; }
    public ToolAudioManager? audioManager { get; set; }
    public ToolAdsManager? adsManager { get; set; }
    public PopupNavigationController? popUpManager { get; set; }
    public TransitionController? transitionManager { get; set; }
    public NTimeManager? timeManager { get; set; }

    /// <summary>The service locator, or null if no loaded scene has one.</summary>
    public static Zelt? Instance => Scenes.The<Zelt>();

    public static NotificationManager? Notifications => Instance?.notificationManager.OrNull();

    public static ShareManager? Share => Instance?.share.OrNull();

    public static CheatsManager? CheatsManager => Instance?.cheatsManager.OrNull();

    public static FirebaseManager? Firebase => Instance?.firebaseManager.OrNull();

    public static ToolAudioManager? AudioManager => Instance?.audioManager.OrNull();

    public static ToolAdsManager? Ads => Instance?.adsManager.OrNull();

    public static TransitionController? Transitions => Instance?.transitionManager.OrNull();

    /// <summary>
    /// This service has no reference on the locator. It is searched for on each access and can be
    /// found even if there is no locator.
    /// </summary>
    public static RateMeManager? RateMe => Scenes.Find<RateMeManager>();

    public static NTimeManager? TimeManager => Instance?.timeManager.OrNull();

    public static PopupNavigationController? PopUp
    {
        get
        {
            if (Instance is not { } zelt) return null;
            // A controller that OnCreated didn't find, or that is no longer alive, is searched for
            // in the scenes. The result is stored, so later reads skip the search while it lives.
            if (!zelt.popUpManager.Alive()) zelt.popUpManager = Scenes.Find<PopupNavigationController>();
            return zelt.popUpManager;
        }
    }

    /// <summary>Finds the services that are not set yet, among the descendants of this object.</summary>
    protected override void OnCreated()
    {
        // A service that was assigned before this point is kept, because ??= only fills empty
        // references.
        notificationManager ??= Service<NotificationManager>();
        share ??= Service<ShareManager>();
        cheatsManager ??= Service<CheatsManager>();
        firebaseManager ??= Service<FirebaseManager>();
        audioManager ??= Service<ToolAudioManager>();
        adsManager ??= Service<ToolAdsManager>();
        popUpManager ??= Service<PopupNavigationController>();
        transitionManager ??= Service<TransitionController>();
        timeManager ??= Service<NTimeManager>();
    }

    protected override void OnStarted()
    {
        Log.Info(App.Version);
        Init(popUpManager, "PopupNavigationController");
        // Audio is tested first, so its absence is accepted without the warning that Init logs for
        // the others.
        if (audioManager.Alive()) Init(audioManager, "ToolAudioManager");
        Init(cheatsManager, "CheatsManager");
        Init(adsManager, "ToolAdsManager");
    }

    /// <summary>
    /// Inactive objects count too, so a service that is switched off is still found. The first
    /// match is used, and the result is null if there is none.
    /// </summary>
    private T? Service<T>() where T : Component => Owner.GetBelow<T>(includeInactive: true).FirstOrDefault();

    private static void Init(ZeltToolManager? manager, string name)
    {
        // A missing service only causes a warning, so the remaining calls in OnStarted still run.
        if (!manager.Alive())
        {
            Log.Warning($"{name} is not set on the service locator".SetColor("red"));
            return;
        }
        try
        {
            manager.Init();
        }
        catch (Exception exception)
        {
            Log.Failure(manager, exception); // caught, so that the other services start anyway
        }
    }
}
