using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Fernhallow.Engine;

/// <summary>
/// Ends the game when the player logs off from Windows. Windows ends the process as soon as the window has answered this message, so the
/// last hooks must run before.
/// </summary>
internal static unsafe partial class SessionEnd
{
    private const uint SessionEnds = 0x16;
    private const int WindowProcedure = -4;

    private static nint _previousProcedure;

    internal static void Watch(SDL_Window* window)
    {
        var handle = SDL_GetPointerProperty(SDL_GetWindowProperties(window), SDL_PROP_WINDOW_WIN32_HWND_POINTER, 0);
        _previousProcedure =
            SetWindowLongPtr(handle, WindowProcedure, (nint)(delegate* unmanaged[Stdcall]<nint, uint, nint, nint, nint>)&HandleMessage);
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvStdcall)])]
    private static nint HandleMessage(nint window, uint message, nint first, nint second)
    {
        if (message == SessionEnds && first != 0)
        {
            Loop.Quit();
            Environment.Exit(0); // no frame may run after the last hooks
        }
        return CallWindowProc(_previousProcedure, window, message, first, second);
    }

    [LibraryImport("user32.dll", EntryPoint = "SetWindowLongPtrW")]
    private static partial nint SetWindowLongPtr(nint window, int index, nint value);

    [LibraryImport("user32.dll", EntryPoint = "CallWindowProcW")]
    private static partial nint CallWindowProc(nint procedure, nint window, uint message, nint first, nint second);
}
