using System.Diagnostics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Fernhallow.Engine;

/// <summary>Under X11 events bear the time at which they were fetched, after a long frame all the same, and clicks the place where the
/// mouse was last seen to move. This gives those of mouse and fingers the time and place at which they happened, and leaves out clicks that
/// aren't meant for the window.</summary>
internal static unsafe class XEvents
{
    private const int GenericEvent = 35;
    private const int ButtonPress = 4;
    private const int ButtonRelease = 5;
    private const int Emulated = 1 << 16;

    /// <summary>Milliseconds. A server on another machine has its own clock, and seems to be far older or younger.</summary>
    private const uint MaxAgeMilliseconds = 10_000;

    private static uint _age;
    private static (float X, float Y)? _clicked;
    private static int _pointer;
    private static bool _isPen;

    internal static void Correct()
    {
        SDL_SetX11EventHook(&Read, 0);
        SDL_AddEventWatch(&CorrectEvent, 0);
    }

    /// <summary>Called for each event of X11, before it becomes one of the window's.</summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static SDLBool Read(nint data, nint e)
    {
        var input = *(int*)e == GenericEvent ? *(nint*)(e + 48) : 0; // XIDeviceEvent
        _clicked = null;
        if (input != 0 && *(int*)(e + 36) is var kind and (ButtonPress or ButtonRelease))
        {
            _clicked = ((float)*(double*)(input + 104), (float)*(double*)(input + 112));
            LeaveToPointer(input, kind == ButtonRelease);
        }
        var time = *(int*)e switch
        {
            GenericEvent when input != 0 => *(nuint*)(input + 40),
            >= 2 and <= 8 => *(nuint*)(e + 56), // keys, buttons, motion, and a mouse that comes or goes
            _ => 0u,
        };
        _age = time == 0 ? 0 : (uint)(long)Stopwatch.GetElapsedTime(0).TotalMilliseconds - (uint)time;
        return true;
    }

    /// <summary>
    /// A click comes from the mouse itself, and again from the pointer that it moves; only there can a window manager keep it, to move the
    /// window for example. Called emulated, the mouse's own counts no more. A pen's still does, and has to: SDL hears pens nowhere else,
    /// and takes the wheel from the mouse alone. Outside the window the pointer's release may be lost, and the next click with it: there
    /// the mouse's own stands in for it.
    /// </summary>
    private static void LeaveToPointer(nint click, bool isRelease)
    {
        var (device, source, button) = (*(int*)(click + 48), *(int*)(click + 52), *(int*)(click + 56));
        if (device != source) _pointer = device;
        else if (button is >= 4 and <= 7) return;
        else if (isRelease && !_isPen && SDL_GetMouseFocus() == null) *(int*)(click + 48) = _pointer;
        else *(int*)(click + 120) |= Emulated;
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static SDLBool CorrectEvent(nint data, SDL_Event* e)
    {
        if (e->Type == SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN) _isPen = e->button.which == SDL_PEN_MOUSEID;
        if (_clicked is var (x, y)) Place(e, x, y);
        var isTouch = e->Type is >= SDL_EventType.SDL_EVENT_MOUSE_MOTION and <= SDL_EventType.SDL_EVENT_MOUSE_WHEEL
            or >= SDL_EventType.SDL_EVENT_FINGER_DOWN and <= SDL_EventType.SDL_EVENT_FINGER_CANCELED;
        if (isTouch && _age < MaxAgeMilliseconds) e->common.timestamp -= Math.Min(e->common.timestamp, _age * 1_000_000ul);
        return true;
    }

    /// <summary>Another program may have held the mouse, and nobody tells where that went meanwhile.</summary>
    private static void Place(SDL_Event* e, float x, float y)
    {
        switch (e->Type)
        {
            case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN or SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP:
                (e->button.x, e->button.y) = (x, y);
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_WHEEL:
                (e->wheel.mouse_x, e->wheel.mouse_y) = (x, y);
                break;
        }
    }
}
