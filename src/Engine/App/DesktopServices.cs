namespace Fernhallow.Engine;

/// <summary>What the desktop does for the program. Without a window it does nothing, and copied texts stay inside.</summary>
internal class DesktopServices
{
    internal virtual string Clipboard { get; set; } = "";

    internal virtual float Battery => 1;

    /// <summary>Where this player keeps pictures, if that is known.</summary>
    internal virtual string? PicturesFolder => null;

    /// <param name="onFailed">Called on the game's thread when that shows only later.</param>
    internal virtual bool Open(string address, Action? onFailed = null) => false;

    /// <inheritdoc cref="Open"/>
    internal virtual bool OpenFolder(string folder, Action? onFailed = null) => false;

    /// <summary>Says something to a player who is busy elsewhere.</summary>
    internal virtual void Notify(string title, string text) => Log.Info($"{title}: {text}");

    internal virtual void ClearNotifications() { }

    internal virtual void Resize(int width, int height) => Screen.SetSize(width, height, Screen.Scale);

    /// <summary>Shows the game's window before all others.</summary>
    internal virtual void BringToFront() { }
}
