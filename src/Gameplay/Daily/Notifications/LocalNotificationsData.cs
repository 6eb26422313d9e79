namespace Fernhallow;

/// <summary>One kind of reminders. All texts are keys.</summary>
/// <param name="id">Also its channel, which a player can switch off in the device's own settings.</param>
/// <param name="messagesPool">One of them is said.</param>
public readonly record struct NotificationData(
    [property: Holds("saved")] string id, string description, NotificationType notificationType, [property: Holds("words")] string title,
    [property: Holds("words")] IReadOnlyList<string> messagesPool,
    NotificationImportance importance)
{
    public string GetRandomMessageForNotification() => Dice.Pick(messagesPool);
}

/// <summary>What the reminders say.</summary>
public sealed class LocalNotificationsData : DataAsset
{
    public const string Path = "Daily/LocalNotificationsData";

    public IReadOnlyList<NotificationData> notifications { get; init; } = [];

    public IReadOnlyList<NotificationData> GetAllNotificationsData() => notifications;

    /// <summary>An empty one for a kind that isn't there.</summary>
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
