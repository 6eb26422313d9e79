namespace Fernhallow;

/// <summary>Type of notification that reminds the player of the game. All texts are localisation keys.</summary>
/// <param name="id">Id of the notification and of its channel. Players can switch off each channel in the settings of their device.</param>
/// <param name="messagesPool">Messages of which a random one is shown.</param>
public readonly record struct NotificationData(
    [property: Holds("saved")] string id, string description, NotificationType notificationType, [property: Holds("words")] string title,
    [property: Holds("words")] IReadOnlyList<string> messagesPool,
    NotificationImportance importance)
{
    public string GetRandomMessageForNotification() => Dice.Pick(messagesPool);
}

/// <summary>Settings and texts of all notifications.</summary>
public sealed class LocalNotificationsData : DataAsset
{
    public const string Path = "Daily/LocalNotificationsData";

    public IReadOnlyList<NotificationData> notifications { get; init; } = [];

    public IReadOnlyList<NotificationData> GetAllNotificationsData() => notifications;

    /// <summary>Returns an empty value and logs an error if there is no notification of this type.</summary>
    public NotificationData GetNotificationData(NotificationType type)
    {
        foreach (var data in notifications)
        {
            if (data.notificationType == type) return data;
        }
        Log.Error("NotificationData not found for " + type);
        return default;
    }
}
