using Tmds.DBus.Protocol;

namespace Fernhallow.Engine;

/// <summary>Messages in the corner of the screen, as the desktops of Linux show them. A click on one brings the game back.</summary>
internal static class DesktopMessages
{
    private const string Service = "org.freedesktop.Notifications";

    private static readonly string _path = "/" + Service.Replace('.', '/');

    private static volatile bool _wasClicked;
    private static IDisposable? _clicks;

    /// <summary>True once for each click; asked by the thread that may move the window.</summary>
    internal static bool TakeClick()
    {
        var wasClicked = _wasClicked;
        _wasClicked = false;
        return wasClicked;
    }

    /// <summary>Tries it in the background: not every desktop has somebody who listens.</summary>
    internal static void Show(string title, string text) => _ = Task.Run(async () =>
    {
        try
        {
            var bus = DBusConnection.Session;
            await bus.ConnectAsync();
            var shown = await bus.CallMethodAsync(Write(bus, title, text), ReadId, null);
            _clicks?.Dispose();
            _clicks = await bus.WatchSignalAsync(Service, _path, Service, "ActionInvoked", ReadId, (Notification<uint> clicked) =>
            {
                if (clicked.HasValue && clicked.Value == shown) _wasClicked = true;
            }, ObserverFlags.None);
        }
        catch (Exception fault)
        {
            Log.Info("The desktop shows no messages: " + fault.Message);
        }
    });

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
}
