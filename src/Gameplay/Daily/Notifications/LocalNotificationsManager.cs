using System.Globalization;

namespace Fernhallow;

/// <summary>Plans what calls the player back, each time the game is put aside, and drops it all when the player is back.</summary>
public sealed class LocalNotificationsManager : Component
{
    private bool isInitialized;

    public LocalNotificationsData notificationsData { get; init; } = Resources.Load<LocalNotificationsData>(LocalNotificationsData.Path)!;

    private static DateTime Now => NTimeManager.CurrentTime;

    private static SpecialBuildingHarvestable? CarrotFarm =>
        Find(BuildingIds.CarrotFarm)?.SpecialBuildingRequest as SpecialBuildingHarvestable;

    /// <summary>Only what isn't ready yet is told.</summary>
    public void SetupNotifications()
    {
        CancelAll();
        if (GameStates.Is(GameState.MainTutorial)) return;
        if (Find(BuildingIds.GreatTree)?.Owner.Get<VadoTreeBuilding>() is { State: VadoTreeStates.Waiting, timer: { } tree })
            Schedule(NotificationType.VadoTree, tree.EndTime);
        if (SnuvelDailyRewardManager.Instance is { Initialized: true } gifts) Schedule(NotificationType.DailyReward, gifts.EndTime);
        var clothes = StoreClothesController.Instance;
        if (clothes.IsClothesStoreRefreshTimerActive()) Schedule(NotificationType.ClothesStoreRefresh, clothes.ClothesStoreRefreshTime());
        if (clothes.IsClotheBoxByAdTimerActive()) Schedule(NotificationType.ClotheBoxByAd, clothes.ClotheBoxByAdTimerEndTime());
        if (ConstructionBuildingImplementation.IsConstructionBuildingActive)
        {
            var site = ConstructionBuildingImplementation.ActiveConstructionBuilding!;
            Schedule(NotificationType.BuildingConstruction, site.ConstructionTimer?.EndTime ?? DateTime.MinValue);
        }
        Schedule(NotificationType.MissYou, Now.AddDays(1).AddMinutes(-30));
        Schedule(NotificationType.FullSafebox, SafeBoxManager.Instance!.FullSafeboxTime);
        if (CarrotFarm is { CurrentState: HarvBuildingState.Waiting } farm)
            Schedule(NotificationType.CarrotFarm, farm.specialTimer?.EndTime ?? DateTime.MinValue);
    }

    public static void CreateNotification(string id, string title, string message, float secondsToWait) =>
        CreateNotification(id, title, message, Now.AddSeconds(secondsToWait));

    /// <summary>Nobody is called back at once.</summary>
    public static void CreateNotification(string id, string title, string message, DateTime returnTime)
    {
        if (returnTime <= Now.AddMinutes(1)) returnTime = Now.AddMinutes(5);
        Zelt.Notifications?.CreateNotification(returnTime, message, title, id);
        var left = returnTime - Now;
        Log.Info(string.Create(CultureInfo.InvariantCulture,
            $"Created Notification. Id: {id} Title: {title} remainingTime: {left.TotalMinutes}min {left.Seconds}s").SetColor("#9f95ff"));
    }

    /// <summary>Other devices want to be asked for reminders once more; a desktop has its own settings for them.</summary>
    public static void IOSSubscribeToNotifications(bool isEnabled) { }

    protected override void OnStarted()
    {
        foreach (var data in notificationsData.GetAllNotificationsData())
            NotificationManager.Service.RegisterChannel(new NotificationChannel(data.id, data.id, data.description, data.importance));
        if (NotificationManager.Service.Permission != NotificationPermission.Allowed) Zelt.Notifications?.RequestPermission();
        Log.Info("Android Notification Enabled");
        isInitialized = true;
    }

    protected override void OnPause(bool paused)
    {
        if (!isInitialized) return;
        if (paused) SetupNotifications();
        else CancelAll();
    }

    protected override void OnQuit()
    {
        if (isInitialized) SetupNotifications();
    }

    private static BuildingObject? Find(string id) =>
        MainSceneController.Instance.OrNull()?.GetPlacedBuildingById(id, out var building) == true ? building : null;

    private static void CancelAll()
    {
        Zelt.Notifications?.CancelNotifications();
        Log.Info("All Notifications Cancelled");
    }

    private void Schedule(NotificationType type, DateTime time)
    {
        var data = notificationsData.GetNotificationData(type);
        if (data.notificationType == type)
            CreateNotification(data.id, Localization.Get(data.title), Localization.Get(data.GetRandomMessageForNotification()), time);
    }
}
