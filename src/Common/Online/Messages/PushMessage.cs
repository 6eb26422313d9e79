namespace Fernhallow;

/// <summary>A push message from the developer to this device.</summary>
internal sealed record PushMessage(
    string From, string Link, PushNotification? Notification, IReadOnlyDictionary<string, string> Data, bool IsSigned);

internal sealed record PushNotification(string Title, string Body, string Channel);
