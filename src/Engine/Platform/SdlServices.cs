using System.ComponentModel;
using System.Diagnostics;
using SDL;
using static SDL.SDL3;

namespace Fernhallow.Engine;

/// <summary>Services of the desktop while the game's window is open.</summary>
internal sealed unsafe class SdlServices : DesktopServices
{
    internal override string Clipboard
    {
        get => SDL_GetClipboardText() ?? "";
        set => Sdl.Check(SDL_SetClipboardText(value), "Copying");
    }

    internal override float Battery
    {
        get
        {
            int percent;
            SDL_GetPowerInfo(null, &percent);
            return percent < 0 ? 1 : percent / 100f;
        }
    }

    internal override void BringToFront()
    {
        using var windows = SDL_GetWindows();
        if (windows == null || windows.Count == 0) return;
        // Only a minimised window is restored, because restoring a maximised window would make it smaller.
        if (SDL_GetWindowFlags(windows[0]).HasFlag(SDL_WindowFlags.SDL_WINDOW_MINIMIZED)) SDL_RestoreWindow(windows[0]);
        SDL_RaiseWindow(windows[0]);
    }

    /// <summary>Requests another size of the window. The new size takes effect when the window reports it.</summary>
    internal override void Resize(int width, int height)
    {
        using var windows = SDL_GetWindows();
        if (windows == null || windows.Count == 0) return;
        var window = windows[0];
        SDL_Rect free;
        if (!Sdl.Check(SDL_GetDisplayUsableBounds(SDL_GetDisplayForWindow(window), &free), "Measuring the display")) return;
        var density = Math.Max(0.1f, SDL_GetWindowPixelDensity(window));
        var scale = Math.Min(1 / density, Math.Min((float)free.w / width, (float)free.h / height));
        SDL_SetWindowMinimumSize(window, 1, 1); // removes the minimum size, because the requested size may be narrower
        Sdl.Check(SDL_SetWindowSize(window, (int)MathF.Round(width * scale), (int)MathF.Round(height * scale)), "Resizing the window");
    }

    /// <summary>Shows a notification and lets the entry in the taskbar blink, because some desktops show no notifications.</summary>
    internal override void Notify(string title, string text)
    {
        using var windows = SDL_GetWindows();
        if (windows != null && windows.Count > 0) Sdl.Check(SDL_FlashWindow(windows[0], SDL_FlashOperation.SDL_FLASH_BRIEFLY), "Flashing");
        if (OperatingSystem.IsLinux()) DesktopNotifications.Show(title, text);
    }

    internal override void ClearNotifications() => DesktopNotifications.ClearAll();

    internal override string? PicturesFolder =>
        Environment.GetFolderPath(Environment.SpecialFolder.MyPictures) is { Length: > 0 } known ? known : null;

    internal override bool Open(string address, Action? onFailed = null) =>
        OperatingSystem.IsLinux() ? OpenWith("xdg-open", address, onFailed) : Sdl.Check(SDL_OpenURL(address), "Opening an address");

    /// <summary>
    /// Opens a folder, by its path on Windows and by its address elsewhere. In an address, letters such as "ö" are encoded, and Windows
    /// would not find the folder.
    /// </summary>
    internal override bool OpenFolder(string folder, Action? onFailed = null) =>
        Open(OperatingSystem.IsWindows() ? folder : new Uri(folder).AbsoluteUri, onFailed);

    /// <summary>
    /// Opens an address with a command that finds the right program. Its exit code tells whether there is one. SDL doesn't wait for this
    /// code.
    /// </summary>
    private static bool OpenWith(string opener, string address, Action? onFailed)
    {
        try
        {
            var process = new Process { StartInfo = new ProcessStartInfo(opener, [address]), EnableRaisingEvents = true };
            process.Exited += (_, _) =>
            {
                if (process.ExitCode != 0 && onFailed != null) MainThread.Post(onFailed);
                process.Dispose();
            };
            return process.Start();
        }
        catch (Win32Exception exception)
        {
            Log.Warning($"Opening an address failed: {exception.Message}");
            return false;
        }
    }
}
