using Tmds.DBus.Protocol;

namespace Fernhallow.Engine;

/// <summary>Notifications on the desktops of Linux. A click on a notification brings the game to the front.</summary>
internal static class DesktopNotifications
{
    private const string Service = "org.freedesktop.Notifications";

    private static readonly string _path = "/" + Service.Replace('.', '/');

    private static readonly Lock _jobsLock = new();
    private static readonly HashSet<uint> _shown = []; // needs no lock, because only one job runs at a time
    private static Task _jobs = Task.CompletedTask;
    private static bool _isListening;
    private static bool _hasCalled;

    /// <summary>Shows a notification, in the background. Desktops without notifications are ignored.</summary>
    internal static void Show(string title, string text)
    {
        _hasCalled = true;
        Enqueue(bus => Send(bus, title, text));
    }

    /// <summary>Removes all notifications, because the player has come back to the game.</summary>
    internal static void ClearAll()
    {
        if (_hasCalled) Enqueue(Close);
        _hasCalled = false;
    }

    private static async Task Send(DBusConnection connection, string title, string text)
    {
        if (!_isListening)
        {
            await Subscribe(connection, "ActionInvoked", static id =>
            {
                if (_shown.Contains(id)) App.BringToFront();
            });
            await Subscribe(connection, "NotificationClosed", static id => _shown.Remove(id));
            _isListening = true;
        }
        _shown.Add(await connection.CallMethodAsync(Write(connection, title, text), ReadId, null));
    }

    private static async Task Close(DBusConnection connection)
    {
        var left = _shown.ToArray();
        _shown.Clear();
        foreach (var id in left) await connection.CallMethodAsync(WriteClose(connection, id));
    }

    /// <param name="action">Receives the ID of a notification, which may belong to another program.</param>
    private static ValueTask<IDisposable> Subscribe(DBusConnection connection, string signal, Action<uint> action) =>
        connection.WatchSignalAsync(Service, _path, Service, signal, ReadId, (Notification<uint> notification) =>
        {
            if (!notification.HasValue) return;
            Enqueue(_ =>
            {
                action(notification.Value);
                return Task.CompletedTask;
            });
        }, ObserverFlags.None);

    /// <summary>Runs a job after all earlier ones.</summary>
    private static void Enqueue(Func<DBusConnection, Task> job)
    {
        lock (_jobsLock) _jobs = Next(_jobs);

        async Task Next(Task before)
        {
            await before.ConfigureAwait(ConfigureAwaitOptions.ForceYielding);
            try
            {
                await DBusConnection.Session.ConnectAsync();
                await job(DBusConnection.Session);
            }
            catch (Exception exception)
            {
                Log.Info("The desktop can't show notifications: " + exception.Message);
            }
        }
    }

    private static uint ReadId(Message message, object? state) => message.GetBodyReader().ReadUInt32();

    private static MessageBuffer Write(DBusConnection connection, string title, string text)
    {
        using var call = connection.GetMessageWriter();
        call.WriteMethodCallHeader(Service, _path, Service, "Notify", "susssasa{sv}i");
        call.WriteString(App.ProductName);
        call.WriteUInt32(0); // replaces no earlier notification
        call.WriteString("applications-games"); // every desktop has an icon with this name
        call.WriteString(title);
        call.WriteString(text);
        call.WriteArray(new[] { "default", App.ProductName }); // action for a click on the notification itself
        call.WriteDictionary(new Dictionary<string, VariantValue> { ["desktop-entry"] = App.Id });
        call.WriteInt32(-1); // the desktop decides how long the notification is shown
        return call.CreateMessage();
    }

    private static MessageBuffer WriteClose(DBusConnection connection, uint id)
    {
        using var call = connection.GetMessageWriter();
        call.WriteMethodCallHeader(Service, _path, Service, "CloseNotification", "u");
        call.WriteUInt32(id);
        return call.CreateMessage();
    }
}
