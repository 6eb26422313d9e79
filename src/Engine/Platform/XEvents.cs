using System.Diagnostics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Fernhallow.Engine;

/// <summary>
/// Corrects the input events of SDL on X11. SDL gives an event the time at which it was read, which may be a long frame later, and the last
/// known position of the mouse. This class sets the real time and position, and removes clicks that are not meant for the window.
/// </summary>
internal static unsafe class XEvents
{
    private const int GenericEvent = 35;
    private const int ButtonPress = 4;
    private const int ButtonRelease = 5;
    private const int Emulated = 1 << 16;

    /// <summary>
    /// Largest age of an event that is corrected. An X11 server on another computer has its own clock, so its events may seem far older.
    /// </summary>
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

    /// <summary>Called for each event of X11, before SDL converts it.</summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static SDLBool Read(nint data, nint e)
    {
        var input = *(int*)e == GenericEvent ? *(nint*)(e + 48) : 0; // address of the XIDeviceEvent, which only generic events contain
        _clicked = null;
        if (input != 0 && *(int*)(e + 36) is var kind and (ButtonPress or ButtonRelease))
        {
            _clicked = ((float)*(double*)(input + 104), (float)*(double*)(input + 112));
            LeaveToPointer(input, kind == ButtonRelease);
        }
        var time = *(int*)e switch
        {
            GenericEvent when input != 0 => *(nuint*)(input + 40),
            >= 2 and <= 8 => *(nuint*)(e + 56), // keys, mouse buttons, movement, and a mouse that enters or leaves
            _ => 0u,
        };
        _age = time == 0 ? 0 : (uint)(long)Stopwatch.GetElapsedTime(0).TotalMilliseconds - (uint)time;
        return true;
    }

    /// <summary>
    /// Makes SDL handle each click only once. X11 reports a click twice: for the device, and for the pointer that the device moves. This
    /// method marks the report for the device, so that SDL ignores it. The report for the pointer must stay, because a window manager can
    /// intercept it, for example to move the window. There are two exceptions. The mouse wheel isn't marked, because SDL reads it only from
    /// the device. When a button is released outside the window, the report for the pointer may get lost, so the report for the device is
    /// changed into one. Pens need no exception, because SDL ignores the mark for them.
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

    /// <summary>
    /// Sets the real position of a click. While another program has captured the mouse, SDL doesn't notice its movements.
    /// </summary>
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
