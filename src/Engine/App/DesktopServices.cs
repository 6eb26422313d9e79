namespace Fernhallow.Engine;

/// <summary>
/// Services of the desktop for the program. This base class is used without a window: it does nothing, and copied texts stay within the
/// program.
/// </summary>
internal class DesktopServices
{
    internal virtual string Clipboard { get; set; } = "";

    internal virtual float Battery => 1;

    /// <summary>Folder in which the player keeps pictures, or null if it is unknown.</summary>
    internal virtual string? PicturesFolder => null;

    /// <param name="onFailed">Called on the game's thread if the failure is only detected later.</param>
    internal virtual bool Open(string address, Action? onFailed = null) => false;

    /// <inheritdoc cref="Open"/>
    internal virtual bool OpenFolder(string folder, Action? onFailed = null) => false;

    /// <summary>Notifies a player who is using another program.</summary>
    internal virtual void Notify(string title, string text) => Log.Info($"{title}: {text}");

    internal virtual void ClearNotifications() { }

    internal virtual void Resize(int width, int height) => Screen.SetSize(width, height, Screen.Scale);

    /// <summary>Brings the game's window to the front.</summary>
    internal virtual void BringToFront() { }
}
