namespace Fernhallow;

/// <summary>
/// Plans notifications that remind the player of the game. If the player may not get any, requests are ignored without an error.
/// </summary>
public sealed class NotificationManager : Component
{
    /// <summary>Id of the only notification that is repeated every day.</summary>
    public const string Daily = "daily_notify";

    internal const string RegisteredKey = "NotifcationsRegistered";

    private const string LockKey = "NOTIFLOCK";
    private const int UnknownAge = 100;
    private const string FallbackMessage = "ti tiri tiri ti ri... umh!";

    private static readonly ResetAtRestart _reset = new(() => Service = new NotificationPlan());

    public static ILocalNotifications Service { get; set; } = new NotificationPlan();

    public static bool AreEnabled => Preferences.GetInt(RegisteredKey, 1) != 0;

    private static DateTime DeviceTime => Time.Device.GetLocalNow().DateTime;

    internal static void ShowDue() => (Service as NotificationPlan)?.ShowDue();

    /// <summary>Does nothing, because the manager needs no preparation.</summary>
    public void Init() { }

    public void CreateNotification(
        int secondsToWait, string? message, string title, string idNotification = Daily, string soundName = "") =>
        ECreateNotification(DeviceTime.AddSeconds(secondsToWait), message, title, idNotification, soundName);

    public void CreateNotification(
        DateTime returnTime, string? message, string title, string idNotification = Daily, string soundName = "") =>
        ECreateNotification(returnTime, message, title, idNotification, soundName);

    /// <param name="idNotification">Id of the notification, and of the channel on which it is shown.</param>
    /// <param name="soundName">Has no effect, because channels have their own sounds.</param>
    public static void ECreateNotification(
        DateTime returnTime, string? message, string title, string idNotification = Daily, string soundName = "")
    {
        // The age is unknown until the player has answered the questions about privacy. Before that, no notification is planned.
        if (Preferences.GetInt(CCPA.AgeKey, UnknownAge) >= UnknownAge || Preferences.GetInt(LockKey) == 1) return;
        if (!AreEnabled || DeviceTime > returnTime) return;
        var text = string.IsNullOrEmpty(message) ? FallbackMessage : message;
        Service.Send(
            new LocalNotification(title, text, "notifications_box", Color.White, returnTime, idNotification == Daily
                ? TimeSpan.FromDays(1) : null), idNotification);
        Log.Info("Notification Registered");
    }

    public static void ECancelNotifications()
    {
        Service.CancelAll();
        Log.Info("Cancel Notifications");
    }

    public void CancelNotifications() => ECancelNotifications();

    public void RegisterNotificationTypes() => Preferences.Set(RegisteredKey, 1);

    /// <summary>Turns off new notifications. Those that are planned already are still shown.</summary>
    public void UnRegisterFromNotifications() => Preferences.Set(RegisteredKey, 0);

    public static void RegisterNotifications(string type, string name, string description = "")
    {
        Log.Info("Channel " + type + " created");
        Service.RegisterChannel(new NotificationChannel(type, name, description));
    }

    public void RequestPermission() => Run(RequestPermissionToSendNotifications());

    public static IEnumerator<Wait> RequestPermissionToSendNotifications()
    {
        yield return Wait.Seconds(2);
        Service.RequestPermission();
        while (Service.Permission == NotificationPermission.RequestPending) yield return Wait.Frame;
        if (Service.Permission == NotificationPermission.Denied) Log.Info("Permission denied");
        else if (Service.Permission == NotificationPermission.Allowed) Log.Info("Permission granted");
    }
}
