using Tmds.DBus.Protocol;

namespace Fernhallow.Engine;

/// <summary>Messages in the corner of the screen, as the desktops of Linux show them. A click on one brings the game back.</summary>
internal static class DesktopMessages
{
    private const string Service = "org.freedesktop.Notifications";

    private static readonly string _path = "/" + Service.Replace('.', '/');

    private static readonly Lock _order = new();
    private static readonly HashSet<uint> _shown = []; // touched by one job after another
    private static Task _jobs = Task.CompletedTask;
    private static bool _isListening;
    private static bool _hasCalled;

    /// <summary>Tries it in the background: not every desktop has somebody who listens.</summary>
    internal static void Show(string title, string text)
    {
        _hasCalled = true;
        Do(bus => Say(bus, title, text));
    }

    /// <summary>Whoever is here needs no call any more.</summary>
    internal static void TakeBack()
    {
        if (_hasCalled) Do(Close);
        _hasCalled = false;
    }

    private static async Task Say(DBusConnection bus, string title, string text)
    {
        if (!_isListening)
        {
            await Hear(bus, "ActionInvoked", static id =>
            {
                if (_shown.Contains(id)) App.CallToFront();
            });
            await Hear(bus, "NotificationClosed", static id => _shown.Remove(id));
            _isListening = true;
        }
        _shown.Add(await bus.CallMethodAsync(Write(bus, title, text), ReadId, null));
    }

    private static async Task Close(DBusConnection bus)
    {
        var left = _shown.ToArray();
        _shown.Clear();
        foreach (var id in left) await bus.CallMethodAsync(WriteClose(bus, id));
    }

    /// <param name="act">Gets the message's number. The signals tell of the messages of all programs.</param>
    private static ValueTask<IDisposable> Hear(DBusConnection bus, string signal, Action<uint> act) =>
        bus.WatchSignalAsync(Service, _path, Service, signal, ReadId, (Notification<uint> told) =>
        {
            if (!told.HasValue) return;
            Do(_ =>
            {
                act(told.Value);
                return Task.CompletedTask;
            });
        }, ObserverFlags.None);

    /// <summary>One after another, as they were asked for.</summary>
    private static void Do(Func<DBusConnection, Task> job)
    {
        lock (_order) _jobs = Next(_jobs);

        async Task Next(Task before)
        {
            await before.ConfigureAwait(ConfigureAwaitOptions.ForceYielding);
            try
            {
                await DBusConnection.Session.ConnectAsync();
                await job(DBusConnection.Session);
            }
            catch (Exception fault)
            {
                Log.Info("The desktop shows no messages: " + fault.Message);
            }
        }
    }

    private static uint ReadId(Message message, object? state) => message.GetBodyReader().ReadUInt32();

    private static MessageBuffer Write(DBusConnection bus, string title, string text)
    {
        using var call = bus.GetMessageWriter();
        call.WriteMethodCallHeader(Service, _path, Service, "Notify", "susssasa{sv}i");
        call.WriteString(App.ProductName);
        call.WriteUInt32(0); // replaces no older one
        call.WriteString("applications-games"); // every desktop has a picture of this name
        call.WriteString(title);
        call.WriteString(text);
        call.WriteArray(new[] { "default", App.ProductName }); // what a click on the message itself means
        call.WriteDictionary(new Dictionary<string, VariantValue> { ["desktop-entry"] = App.Id });
        call.WriteInt32(-1); // as long as the desktop thinks right
        return call.CreateMessage();
    }

    private static MessageBuffer WriteClose(DBusConnection bus, uint id)
    {
        using var call = bus.GetMessageWriter();
        call.WriteMethodCallHeader(Service, _path, Service, "CloseNotification", "u");
        call.WriteUInt32(id);
        return call.CreateMessage();
    }
}
