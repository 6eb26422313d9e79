namespace Fernhallow.Core;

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
/// A desktop shows no messages of a program that is closed. The plan is kept all the same, so that it can be looked at and a
/// device that does show them finds all it needs.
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

    public void CancelAll() => _planned.Clear();

    public void RequestPermission() => Permission = NotificationPermission.Allowed;
}
