using System.Globalization;

namespace Fernhallow;

/// <summary>
/// Schedules notifications that remind the player of the game whenever the game is paused or closed. They are cancelled when the player
/// returns.
/// </summary>
public sealed class LocalNotificationsManager : Component
{
    private bool isInitialized;

    public LocalNotificationsData notificationsData { get; init; } = Resources.Load<LocalNotificationsData>(LocalNotificationsData.Path)!;

    private static DateTime Now => NTimeManager.CurrentTime;

    private static SpecialBuildingHarvestable? CarrotFarm =>
        Find(BuildingIds.CarrotFarm)?.SpecialBuildingRequest as SpecialBuildingHarvestable;

    /// <summary>Schedules a notification for each countdown that is still running, and one that reminds the player of the game.</summary>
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

    /// <summary>
    /// Schedules a notification. If the time is less than a minute away, the notification comes in five minutes, so that the player isn't
    /// called back immediately.
    /// </summary>
    public static void CreateNotification(string id, string title, string message, DateTime returnTime)
    {
        if (returnTime <= Now.AddMinutes(1)) returnTime = Now.AddMinutes(5);
        Zelt.Notifications?.CreateNotification(returnTime, message, title, id);
        var left = returnTime - Now;
        Log.Info(string.Create(CultureInfo.InvariantCulture,
            $"Created Notification. Id: {id} Title: {title} remainingTime: {left.TotalMinutes}min {left.Seconds}s").SetColor("#9f95ff"));
    }

    /// <summary>
    /// Does nothing, because a desktop has its own settings for notifications. Other devices would ask the player for permission again.
    /// </summary>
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
