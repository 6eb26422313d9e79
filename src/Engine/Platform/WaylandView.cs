using System.Diagnostics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Fernhallow.Engine;

/// <summary>
/// What Wayland tells no program in words: a minimised window only isn't asked for frames any more, and a desktop that is gone doesn't
/// answer. Asking for X11 instead, as many games do, would tell both, and blurs the picture on displays of 125 % or 200 %. On desktops
/// without the protocol fifo-v1 SDL does so, and is left to it: among them GNOME may give the window no frame, and KDE would leave it
/// behind the others when the player starts the game a second time.
/// </summary>
internal sealed unsafe partial class WaylandView : IDisposable
{
    private const string Library = "libwayland-client.so.0";
    private const uint AskForFrame = 3;
    private const uint SetLeastSize = 8;

    /// <summary>Longer than a desktop that is busy takes for a frame.</summary>
    private static readonly TimeSpan _frameTimeout = TimeSpan.FromSeconds(2.5);

    private static readonly TimeSpan _checkInterval = TimeSpan.FromSeconds(1);

    /// <summary>What the desktop calls; a single entry.</summary>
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
        // Its end can leave the main thread waiting for a frame for ever.
        _timer = new Timer(_ =>
        {
            if (GetError(display) != 0) TerminationSignals.RequestQuit();
        }, null, _checkInterval, _checkInterval);
    }

    /// <summary>Nobody can see the window: it is minimised, or there is nothing of it between others.</summary>
    internal static bool IsHidden => _asked != 0 && Stopwatch.GetElapsedTime(_asked) > _frameTimeout;

    /// <returns>Null under other window systems.</returns>
    internal static WaylandView? Of(SDL_Window* window)
    {
        var properties = SDL_GetWindowProperties(window);
        var surface = SDL_GetPointerProperty(properties, SDL_PROP_WINDOW_WAYLAND_SURFACE_POINTER, 0);
        if (surface == 0) return null;
        int width, height;
        SDL_GetWindowMinimumSize(window, &width, &height);
        SDL_SetWindowMinimumSize(window, 0, 0); // in a smaller tile SDL would shrink the picture, with black above it
        return new(
            surface, SDL_GetPointerProperty(properties, SDL_PROP_WINDOW_WAYLAND_XDG_TOPLEVEL_POINTER, 0),
            SDL_GetPointerProperty(properties, SDL_PROP_WINDOW_WAYLAND_DISPLAY_POINTER, 0), (width, height));
    }

    /// <summary>Who points at the window or types into it sees it, whatever became of the answer: without frames there is no other
    /// question.</summary>
    internal static void MarkVisible() => _asked = 0;

    /// <summary>Before a frame is shown: the desktop answers when it wants the next one.</summary>
    internal void RequestFrame()
    {
        var minimumSize = _minimumSize;
        if (_window != 0) SendRequest(_window, SetLeastSize, &minimumSize); // SDL takes it back whenever the window changes
        if (_asked != 0) return;
        long made = 0;
        var frame = Marshal(_surface, AskForFrame, &made, _callback);
        if (frame == 0 || Listen(frame, _listener, 0) != 0) return;
        _asked = Stopwatch.GetTimestamp();
    }

    public void Dispose()
    {
        using var isOver = new ManualResetEvent(false);
        if (_timer.Dispose(isOver)) isOver.WaitOne(); // the display goes next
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
