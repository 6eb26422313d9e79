using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Fernhallow.Engine;

/// <summary>
/// Runs the game in a window on SDL's dummy display, and creates the events that a desktop sends. Positions are in points from the window's
/// top left.
/// </summary>
public static unsafe class SystemEvents
{
    /// <returns>The exit code.</returns>
    public static int Play(Action? prepare, params string[] options)
    {
        SDL_SetHint("SDL_VIDEO_DRIVER", "dummy");
        SDL_SetHint("SDL_AUDIO_DRIVER", "dummy");
        try
        {
            return DesktopHost.Run(HostOptions.Parse(options), prepare);
        }
        finally
        {
            SDL_ResetHint("SDL_VIDEO_DRIVER");
            SDL_ResetHint("SDL_AUDIO_DRIVER");
        }
    }

    public static void Send(SDL_Event e) => SDL_PushEvent(&e);

    /// <param name="held">Mouse buttons that are down; only used for movements.</param>
    /// <param name="clicks">1 for a single click and for the first half of a double click, 2 for the second half.</param>
    public static SDL_Event Mouse(
        SDL_EventType type, float x, float y, SDL_MouseButtonFlags held = 0, SDL_MouseID which = default, byte clicks = 1)
    {
        SDL_Event e = default;
        if (type == SDL_EventType.SDL_EVENT_MOUSE_MOTION)
            e.motion = new SDL_MouseMotionEvent { type = type, which = which, x = x, y = y, state = held };
        else e.button = new SDL_MouseButtonEvent { type = type, which = which, x = x, y = y, button = 1, clicks = clicks };
        return e;
    }

    /// <summary>Creates an event of a touchscreen.</summary>
    /// <param name="x">From 0 at the window's left edge to 1 at its right edge.</param>
    /// <param name="y">From 0 at the window's upper edge to 1 at its lower edge.</param>
    public static SDL_Event Finger(SDL_EventType type, SDL_TouchID device, float x, float y) => new()
    {
        tfinger = new SDL_TouchFingerEvent { type = type, touchID = device, fingerID = (SDL_FingerID)1, x = x, y = y },
    };

    public static SDL_Event Wheel(float x, float y, float turned, bool isFlipped = false) => new()
    {
        wheel = new SDL_MouseWheelEvent
        {
            type = SDL_EventType.SDL_EVENT_MOUSE_WHEEL, y = turned, mouse_x = x, mouse_y = y,
            direction = isFlipped ? SDL_MouseWheelDirection.SDL_MOUSEWHEEL_FLIPPED : SDL_MouseWheelDirection.SDL_MOUSEWHEEL_NORMAL,
        },
    };

    /// <param name="scale">Distance of two fingers on the touchpad, divided by their previous distance.</param>
    public static SDL_Event Pinch(float scale) =>
        new() { pinch = new SDL_PinchFingerEvent { type = SDL_EventType.SDL_EVENT_PINCH_UPDATE, scale = scale } };

    /// <summary>
    /// Creates the event for typed text, which follows the key stroke. Its memory is never freed, as tests type only a few letters.
    /// </summary>
    public static SDL_Event TextInput(string text) => new()
    {
        text = new SDL_TextInputEvent { type = SDL_EventType.SDL_EVENT_TEXT_INPUT, text = (byte*)Marshal.StringToCoTaskMemUTF8(text) },
    };

    public static SDL_Event KeyStroke(SDL_Keycode key, bool isDown = true, bool repeats = false) => new()
    {
        key = new SDL_KeyboardEvent
        {
            type = isDown ? SDL_EventType.SDL_EVENT_KEY_DOWN : SDL_EventType.SDL_EVENT_KEY_UP, key = key, down = isDown, repeat = repeats,
        },
    };
}
