using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Fernhallow.Engine;

/// <summary>Passes the events of the window on as touches, keys and text of the engine.</summary>
internal sealed unsafe class SdlInput(SdlWindow window)
{
    private const int MirroredFinger = 1;
    private const int FirstTouch = 10; // number of the first real finger; lower numbers belong to the mouse

    private readonly Dictionary<SDL_FingerID, int> _fingers = [];
    private bool _mirrors;
    private bool _dropsText;
    private bool _hasLostMouse;

    /// <summary>
    /// Call this when the window enters or leaves full screen. On Wayland, the position of the mouse may then be unknown until it moves, so
    /// clicks are ignored meanwhile.
    /// </summary>
    internal void LoseMouse()
    {
        _hasLostMouse = SDL_GetCurrentVideoDriver() == "wayland";
        if (_hasLostMouse && Fingers.Count == 0) Touches.Clear();
    }

    internal void Handle(in SDL_Event e)
    {
        switch (e.Type)
        {
            case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN when e.button.button == 1 && _hasLostMouse:
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN when e.button.button == 1:
                Press(Point(e.button.x, e.button.y), e.button.clicks == 2);
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP when e.button.button == 1:
                Release(Point(e.button.x, e.button.y));
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_MOTION:
                _hasLostMouse = false;
                Move(Point(e.motion.x, e.motion.y), (e.motion.state & SDL_MouseButtonFlags.SDL_BUTTON_LMASK) != 0);
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_MOUSE_LEAVE when Fingers.Count == 0:
                Touches.Clear(); // so that no control stays highlighted after the mouse has left the window
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_WHEEL:
                // The amounts already follow the scroll direction that the player has chosen. So they are used unchanged, even if the event
                // is marked as reversed.
                Touches.Wheel(Point(e.wheel.mouse_x, e.wheel.mouse_y), new Vector2(e.wheel.x, e.wheel.y));
                break;
            case SDL_EventType.SDL_EVENT_PINCH_UPDATE when e.pinch.scale > 0:
                Touches.Pinch(1 / e.pinch.scale);
                break;
            case SDL_EventType.SDL_EVENT_FINGER_DOWN or SDL_EventType.SDL_EVENT_FINGER_MOTION or SDL_EventType.SDL_EVENT_FINGER_UP
                or SDL_EventType.SDL_EVENT_FINGER_CANCELED when IsMouseAlready(e.tfinger.touchID):
                break;
            case SDL_EventType.SDL_EVENT_FINGER_DOWN:
                Touches.Touch(Finger(e.tfinger.fingerID), TouchPhase.Pressed, Touched(e.tfinger));
                break;
            case SDL_EventType.SDL_EVENT_FINGER_MOTION:
                Touches.Touch(Finger(e.tfinger.fingerID), TouchPhase.Moved, Touched(e.tfinger));
                break;
            case SDL_EventType.SDL_EVENT_FINGER_UP or SDL_EventType.SDL_EVENT_FINGER_CANCELED:
                var phase = e.Type == SDL_EventType.SDL_EVENT_FINGER_UP ? TouchPhase.Released : TouchPhase.Cancelled;
                Touches.Touch(Finger(e.tfinger.fingerID), phase, Touched(e.tfinger));
                _fingers.Remove(e.tfinger.fingerID);
                break;
            case SDL_EventType.SDL_EVENT_KEY_DOWN:
                _dropsText = false;
                if (TextEntry.IsComposing || KeyOf(e.key) is not { } down) break;
                Keys.Down(down, e.key.repeat);
                _dropsText = Keys.HasJustFocusedField;
                break;
            case SDL_EventType.SDL_EVENT_KEY_UP:
                _dropsText = false;
                if (SdlKeys.Find(e.key.key) is { } up) Keys.Up(up);
                if (SdlKeys.FindCaretKey(e.key.key) is { } caretKey) Keys.Up(caretKey);
                break;
            case SDL_EventType.SDL_EVENT_TEXT_EDITING:
                var composed = Marshal.PtrToStringUTF8((nint)e.edit.text) ?? "";
                TextEntry.Compose(composed, CharactersOf(composed, e.edit.start));
                break;
            case SDL_EventType.SDL_EVENT_TEXT_INPUT when !_dropsText:
                if (Marshal.PtrToStringUTF8((nint)e.text.text) is { Length: > 0 } text) TextEntry.Type(text);
                break;
        }
    }

    private static Key? KeyOf(in SDL_KeyboardEvent e)
    {
        var movesCaret = TextEntry.WantsText && (e.mod & SDL_Keymod.SDL_KMOD_NUM) == 0;
        return (movesCaret ? SdlKeys.FindCaretKey(e.key) : null) ?? SdlKeys.Find(e.key);
    }

    /// <summary>
    /// Converts a number of Unicode code points to a number of UTF-16 characters. A code point can need two characters. The system uses -1
    /// for the end of the text.
    /// </summary>
    private static int CharactersOf(string text, int codePoints)
    {
        var at = 0;
        for (var i = 0; i < codePoints && at < text.Length; i++) at += char.IsSurrogatePair(text, at) ? 2 : 1;
        return codePoints < 0 ? text.Length : at;
    }

    /// <summary>
    /// Whether the device also moves the mouse pointer, as a pen or a touchpad does. Its touches would otherwise count twice.
    /// </summary>
    private static bool IsMouseAlready(SDL_TouchID device) => device == SDL_PEN_TOUCHID || SDL_GetTouchDeviceType(device)
        is SDL_TouchDeviceType.SDL_TOUCH_DEVICE_INDIRECT_ABSOLUTE or SDL_TouchDeviceType.SDL_TOUCH_DEVICE_INDIRECT_RELATIVE;

    private static Vector2 Mirrored(Vector2 point) => Screen.Size - point;

    private void Press(Vector2 position, bool isDoubleClick)
    {
        Touches.Hover(position); // the mouse may have moved there without an event
        Touches.Touch(0, TouchPhase.Pressed, position, isDoubleClick);
        _mirrors = Touches.MirrorsWithAlt && Keys.IsHeld(Key.Alt);
        if (_mirrors) Touches.Touch(MirroredFinger, TouchPhase.Pressed, Mirrored(position));
    }

    private void Move(Vector2 position, bool pressed)
    {
        if (!pressed)
        {
            Touches.Hover(position);
            return;
        }
        Touches.Touch(0, TouchPhase.Moved, position);
        if (_mirrors) Touches.Touch(MirroredFinger, TouchPhase.Moved, Mirrored(position));
    }

    private void Release(Vector2 position)
    {
        if (_mirrors) Touches.Touch(MirroredFinger, TouchPhase.Released, Mirrored(position));
        _mirrors = false;
        Touches.Touch(0, TouchPhase.Released, position);
    }

    private Vector2 Point(float x, float y) => new(x * window.Density, window.Height - y * window.Density);

    private Vector2 Touched(in SDL_TouchFingerEvent finger) => new(finger.x * window.Width, (1 - finger.y) * window.Height);

    private int Finger(SDL_FingerID id)
    {
        if (_fingers.TryGetValue(id, out var finger)) return finger;
        finger = FirstTouch;
        while (_fingers.ContainsValue(finger)) finger++;
        return _fingers[id] = finger;
    }
}
