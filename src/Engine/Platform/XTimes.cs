using System.Diagnostics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Fernhallow.Engine;

/// <summary>Under X11 events bear the time at which they were fetched, after a long frame all the same. This gives those of mouse and
/// fingers the time at which they happened.</summary>
internal static unsafe class XTimes
{
    private const int GenericEvent = 35;

    /// <summary>Milliseconds. A server on another machine has its own clock, and seems to be far older or younger.</summary>
    private const uint Oldest = 10_000;

    private static uint _age;

    internal static void Tell()
    {
        SDL_SetX11EventHook(&Read, 0);
        SDL_AddEventWatch(&Correct, 0);
    }

    /// <summary>Called for each event of X11, before it becomes one of the window's.</summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static SDLBool Read(nint data, nint e)
    {
        var time = *(int*)e switch
        {
            GenericEvent when *(nint*)(e + 48) is var device && device != 0 => *(nuint*)(device + 40), // XIDeviceEvent
            >= 2 and <= 8 => *(nuint*)(e + 56), // keys, buttons, motion, and a mouse that comes or goes
            _ => 0u,
        };
        _age = time == 0 ? 0 : (uint)(long)Stopwatch.GetElapsedTime(0).TotalMilliseconds - (uint)time;
        return true;
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static SDLBool Correct(nint data, SDL_Event* e)
    {
        var isTouch = e->Type is >= SDL_EventType.SDL_EVENT_MOUSE_MOTION and <= SDL_EventType.SDL_EVENT_MOUSE_WHEEL
            or >= SDL_EventType.SDL_EVENT_FINGER_DOWN and <= SDL_EventType.SDL_EVENT_FINGER_CANCELED;
        if (isTouch && _age < Oldest) e->common.timestamp -= Math.Min(e->common.timestamp, _age * 1_000_000ul);
        return true;
    }
}
