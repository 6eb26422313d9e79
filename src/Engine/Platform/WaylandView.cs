using System.Diagnostics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Fernhallow.Engine;

/// <summary>
/// Detects on Wayland whether the window is minimised and whether the desktop has crashed. Wayland reports neither of them. But it requests
/// no frames for a minimised window, and a crashed desktop doesn't answer. X11 reports both, but blurs the picture on displays with a scale
/// of 125 % or 200 %. So the game uses X11 only on desktops without the protocol fifo-v1, where SDL chooses it. On these desktops, Wayland
/// has worse faults: GNOME might give the window no frame, and KDE would leave the window behind others when the player starts the game a
/// second time.
/// </summary>
internal sealed unsafe partial class WaylandView : IDisposable
{
    private const string Library = "libwayland-client.so.0";
    private const uint AskForFrame = 3;
    private const uint SetLeastSize = 8;

    /// <summary>
    /// Time without a request for a frame after which the window counts as hidden. Even a busy desktop requests frames more often.
    /// </summary>
    private static readonly TimeSpan _frameTimeout = TimeSpan.FromSeconds(2.5);

    private static readonly TimeSpan _checkInterval = TimeSpan.FromSeconds(1);

    /// <summary>List of the functions that the desktop calls. The only one is called when the desktop needs the next frame.</summary>
    private static readonly delegate* unmanaged[Cdecl]<nint, nint, uint, void>* _listener = MakeListener();

    private static long _asked;

    private readonly nint _surface;
    private readonly nint _window;
    private readonly (long Width, long Height) _minimumSize;
    private readonly nint _callback;
    private readonly Timer _timer;

    private WaylandView(nint surface, nint window, nint display, (int, int) minimumSize)
    {
        (_surface, _window, _minimumSize, _asked) = (surface, window, minimumSize, 0);
        _callback = NativeLibrary.GetExport(NativeLibrary.Load(Library), "wl_callback_interface");
        // The timer notices that the desktop has ended. The main thread may then wait for a frame forever.
        _timer = new Timer(_ =>
        {
            if (GetError(display) != 0) TerminationSignals.RequestQuit();
        }, null, _checkInterval, _checkInterval);
    }

    /// <summary>Whether the window can't be seen, because it is minimised or covered by other windows.</summary>
    internal static bool IsHidden => _asked != 0 && Stopwatch.GetElapsedTime(_asked) > _frameTimeout;

    /// <returns>Null for other window systems.</returns>
    internal static WaylandView? Of(SDL_Window* window)
    {
        var properties = SDL_GetWindowProperties(window);
        var surface = SDL_GetPointerProperty(properties, SDL_PROP_WINDOW_WAYLAND_SURFACE_POINTER, 0);
        if (surface == 0) return null;
        int width, height;
        SDL_GetWindowMinimumSize(window, &width, &height);
        // Otherwise, SDL shrinks the picture if the desktop makes the window smaller, and adds a black area above it.
        SDL_SetWindowMinimumSize(window, 0, 0);
        return new(
            surface, SDL_GetPointerProperty(properties, SDL_PROP_WINDOW_WAYLAND_XDG_TOPLEVEL_POINTER, 0),
            SDL_GetPointerProperty(properties, SDL_PROP_WINDOW_WAYLAND_DISPLAY_POINTER, 0), (width, height));
    }

    /// <summary>
    /// Marks the window as visible, because the player is using it. The next <see cref="RequestFrame"/> then asks the desktop again, in
    /// case its last answer was lost.
    /// </summary>
    internal static void MarkVisible() => _asked = 0;

    /// <summary>Asks the desktop to report when it needs the next frame. Call this before a frame is shown.</summary>
    internal void RequestFrame()
    {
        var minimumSize = _minimumSize;
        if (_window != 0) SendRequest(_window, SetLeastSize, &minimumSize); // SDL resets the minimum size whenever the window changes
        if (_asked != 0) return;
        long made = 0;
        var frame = Marshal(_surface, AskForFrame, &made, _callback);
        if (frame == 0 || Listen(frame, _listener, 0) != 0) return;
        _asked = Stopwatch.GetTimestamp();
    }

    public void Dispose()
    {
        using var isOver = new ManualResetEvent(false);
        if (_timer.Dispose(isOver)) isOver.WaitOne(); // the timer must not run any more when the connection to the desktop is closed
    }

    private static delegate* unmanaged[Cdecl]<nint, nint, uint, void>* MakeListener()
    {
        var entry = (delegate* unmanaged[Cdecl]<nint, nint, uint, void>*)NativeMemory.Alloc((nuint)sizeof(nint));
        *entry = &OnFrame;
        return entry;
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void OnFrame(nint data, nint frame, uint time)
    {
        _asked = 0;
        Destroy(frame);
    }

    [LibraryImport(Library, EntryPoint = "wl_proxy_marshal_array_constructor")]
    private static partial nint Marshal(nint proxy, uint request, long* arguments, nint made);

    [LibraryImport(Library, EntryPoint = "wl_proxy_marshal_array")]
    private static partial void SendRequest(nint proxy, uint request, void* arguments);

    [LibraryImport(Library, EntryPoint = "wl_proxy_add_listener")]
    private static partial int Listen(nint proxy, void* listener, nint data);

    [LibraryImport(Library, EntryPoint = "wl_proxy_destroy")]
    private static partial void Destroy(nint proxy);

    [LibraryImport(Library, EntryPoint = "wl_display_get_error")]
    private static partial int GetError(nint display);
}
