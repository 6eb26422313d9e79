namespace Fernhallow;

/// <summary>A message that the device shows by itself at a time.</summary>
/// <param name="FireTime">By the device's clock.</param>
/// <param name="RepeatInterval">Null for once.</param>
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

/// <summary>A kind of messages that the player can switch off in the device's own settings.</summary>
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

/// <summary>What shows messages while the game is closed.</summary>
public interface ILocalNotifications
{
    NotificationPermission Permission { get; }

    void RegisterChannel(NotificationChannel channel);

    void Send(LocalNotification notification, string channelId);

    void CancelAll();

    void RequestPermission();
}

/// <summary>
/// A desktop shows no messages of a program that is closed. While the game is only minimised, it shows them itself when their time
/// has come.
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

    /// <summary>Also those that have been said.</summary>
    public void CancelAll()
    {
        _planned.Clear();
        App.ClearNotifications();
    }

    /// <summary>Says what was planned for now, or for a time at which the machine slept.</summary>
    internal void ShowDue()
    {
        var now = Time.Device.GetLocalNow().DateTime;
        foreach (var due in _planned.Where(p => p.Notification.FireTime <= now).ToArray())
        {
            _planned.Remove(due);
            App.Notify(due.Notification.Title, due.Notification.Text);
            if (due.Notification.RepeatInterval is not { } pause) continue;
            var next = due.Notification.FireTime + pause;
            while (next <= now) next += pause; // once is enough for all the days the machine slept
            _planned.Add((due.Notification with { FireTime = next }, due.ChannelId));
        }
    }

    public void RequestPermission() => Permission = NotificationPermission.Allowed;
}
