using Tmds.DBus.Protocol;

namespace Fernhallow.Engine;

/// <summary>Messages in the corner of the screen, as the desktops of Linux show them.</summary>
internal static class DesktopMessages
{
    private const string Service = "org.freedesktop.Notifications";

    /// <summary>Tries it in the background: not every desktop has somebody who listens.</summary>
    internal static void Show(string title, string text) => _ = Task.Run(async () =>
    {
        try
        {
            var bus = DBusConnection.Session;
            await bus.ConnectAsync();
            await bus.CallMethodAsync(Write(bus, title, text));
        }
        catch (Exception fault)
        {
            Log.Info("The desktop shows no messages: " + fault.Message);
        }
    });

    private static MessageBuffer Write(DBusConnection bus, string title, string text)
    {
        using var call = bus.GetMessageWriter();
        call.WriteMethodCallHeader(Service, "/" + Service.Replace('.', '/'), Service, "Notify", "susssasa{sv}i");
        call.WriteString(App.ProductName);
        call.WriteUInt32(0); // replaces no older one
        call.WriteString("applications-games"); // every desktop has a picture of this name
        call.WriteString(title);
        call.WriteString(text);
        call.WriteArray(Array.Empty<string>()); // no buttons
        call.WriteDictionary(new Dictionary<string, VariantValue> { ["desktop-entry"] = App.Id });
        call.WriteInt32(-1); // as long as the desktop thinks right
        return call.CreateMessage();
    }
}
