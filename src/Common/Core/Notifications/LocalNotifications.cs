namespace Fernhallow;

/// <summary>A notification that the device shows at a given time.</summary>
/// <param name="FireTime">Time by the device's clock.</param>
/// <param name="RepeatInterval">Time between repetitions. Null for a notification that is shown once.</param>
public sealed record LocalNotification(
    string Title, string Text, string SmallIcon, Color Color, DateTime FireTime, TimeSpan? RepeatInterval);

public enum NotificationImportance
{
    None = 0,
    Low = 2,
    Default = 3,
    High = 4,
}

public enum LockScreenVisibility
{
    Secret = -1,
    Private = 0,
    Public = 1,
}

/// <summary>A group of notifications that the player can turn off in the device's settings.</summary>
public sealed record NotificationChannel(string Id, string Name, string Description,
    NotificationImportance Importance = NotificationImportance.High, LockScreenVisibility Visibility = LockScreenVisibility.Private);

public enum NotificationPermission
{
    NotRequested,
    Allowed,
    Denied,
    DeniedDontAskAgain,
    RequestPending,
    NotificationsBlockedForApp,
}

/// <summary>Shows notifications, on some devices even while the game is closed.</summary>
public interface ILocalNotifications
{
    NotificationPermission Permission { get; }

    void RegisterChannel(NotificationChannel channel);

    void Send(LocalNotification notification, string channelId);

    void CancelAll();

    void RequestPermission();
}

/// <summary>
/// Plans notifications on a desktop system, which can't show them for a closed program. While the game is only minimised, it shows them
/// itself when they are due.
/// </summary>
public sealed class NotificationPlan : ILocalNotifications
{
    private readonly List<(LocalNotification Notification, string ChannelId)> _planned = [];
    private readonly List<NotificationChannel> _channels = [];

    public IReadOnlyList<(LocalNotification Notification, string ChannelId)> Planned => _planned;

    public IReadOnlyList<NotificationChannel> Channels => _channels;

    public NotificationPermission Permission { get; private set; }

    public void RegisterChannel(NotificationChannel channel)
    {
        _channels.RemoveAll(c => c.Id == channel.Id);
        _channels.Add(channel);
    }

    public void Send(LocalNotification notification, string channelId) => _planned.Add((notification, channelId));

    /// <summary>Cancels the planned notifications and removes those that are visible.</summary>
    public void CancelAll()
    {
        _planned.Clear();
        App.ClearNotifications();
    }

    /// <summary>Shows all notifications that are due, including those that became due while the computer was asleep.</summary>
    internal void ShowDue()
    {
        var now = Time.Device.GetLocalNow().DateTime;
        foreach (var due in _planned.Where(p => p.Notification.FireTime <= now).ToArray())
        {
            _planned.Remove(due);
            App.Notify(due.Notification.Title, due.Notification.Text);
            if (due.Notification.RepeatInterval is not { } interval) continue;
            var next = due.Notification.FireTime + interval;
            while (next <= now) next += interval; // one notification is enough for all the days on which the computer was asleep
            _planned.Add((due.Notification with { FireTime = next }, due.ChannelId));
        }
    }

    public void RequestPermission() => Permission = NotificationPermission.Allowed;
}
