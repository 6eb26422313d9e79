/*
 * Translates the key codes of SDL into keys of the engine, using one table for ordinary keys and
 * one for the keypad as caret keys. This class doesn't check NumLock: SdlInput does so when a key
 * goes down, and releases the results of both lookups when it goes up. Both lookups return null
 * for a code without an entry.
 */
using SDL;

namespace Fernhallow.Engine;

internal static class SdlKeys
{
    /// <summary>
    /// Several codes may share one key, so callers can't tell left Shift from right Shift.
    /// </summary>
    private static readonly Dictionary<SDL_Keycode, Key> _keys = new()
    {
        [SDL_Keycode.SDLK_ESCAPE] = Key.Escape,
        [SDL_Keycode.SDLK_AC_BACK] = Key.Escape,
        [SDL_Keycode.SDLK_RETURN] = Key.Enter,
        [SDL_Keycode.SDLK_KP_ENTER] = Key.Enter,
        [SDL_Keycode.SDLK_TAB] = Key.Tab,
        [SDL_Keycode.SDLK_SPACE] = Key.Space,
        [SDL_Keycode.SDLK_BACKSPACE] = Key.Backspace,
        [SDL_Keycode.SDLK_DELETE] = Key.Delete,
        [SDL_Keycode.SDLK_LEFT] = Key.Left,
        [SDL_Keycode.SDLK_RIGHT] = Key.Right,
        [SDL_Keycode.SDLK_UP] = Key.Up,
        [SDL_Keycode.SDLK_DOWN] = Key.Down,
        [SDL_Keycode.SDLK_HOME] = Key.Home,
        [SDL_Keycode.SDLK_END] = Key.End,
        [SDL_Keycode.SDLK_LSHIFT] = Key.Shift,
        [SDL_Keycode.SDLK_RSHIFT] = Key.Shift,
        [SDL_Keycode.SDLK_LCTRL] = Key.Control,
        [SDL_Keycode.SDLK_RCTRL] = Key.Control,
        [SDL_Keycode.SDLK_LGUI] = Key.Control, // command key on a Mac
        [SDL_Keycode.SDLK_RGUI] = Key.Control,
        [SDL_Keycode.SDLK_LALT] = Key.Alt,
        [SDL_Keycode.SDLK_RALT] = Key.Alt,
    };

    /// <summary>Keys of the keypad that move the caret while NumLock is off.</summary>
    private static readonly Dictionary<SDL_Keycode, Key> _keypadArrows = new()
    {
        [SDL_Keycode.SDLK_KP_4] = Key.Left,
        [SDL_Keycode.SDLK_KP_6] = Key.Right,
        [SDL_Keycode.SDLK_KP_8] = Key.Up,
        [SDL_Keycode.SDLK_KP_2] = Key.Down,
        [SDL_Keycode.SDLK_KP_7] = Key.Home,
        [SDL_Keycode.SDLK_KP_1] = Key.End,
        [SDL_Keycode.SDLK_KP_PERIOD] = Key.Delete,
    };

    /// <summary>
    /// Adds the runs of keys, which relies on consecutive values in both enums. For example, i = 2
    /// maps SDLK_C to Key.A + 2.
    /// </summary>
    static SdlKeys()
    {
        for (var i = 0; i < 26; i++) _keys[SDL_Keycode.SDLK_A + (uint)i] = Key.A + i;
        for (var i = 0; i < 10; i++) _keys[SDL_Keycode.SDLK_0 + (uint)i] = Key.D0 + i;
        // SDL numbers the keypad from 1 to 9 and puts 0 after 9, so 0 is added separately. For i =
        // 9, SDLK_KP_1 + 8 is the keypad's 9.
        for (var i = 1; i < 10; i++) _keys[SDL_Keycode.SDLK_KP_1 + (uint)(i - 1)] = Key.D0 + i;
        _keys[SDL_Keycode.SDLK_KP_0] = Key.D0;
        for (var i = 0; i < 12; i++) _keys[SDL_Keycode.SDLK_F1 + (uint)i] = Key.F1 + i;
    }

    internal static Key? Find(SDL_Keycode code) => _keys.TryGetValue(code, out var key) ? key : null;

    /// <summary>
    /// Returns the key for moving the caret that this key of the keypad stands for while NumLock is off. The keypad of a Mac has only
    /// digits.
    /// </summary>
    internal static Key? FindCaretKey(SDL_Keycode code) =>
        !OperatingSystem.IsMacOS() && _keypadArrows.TryGetValue(code, out var key) ? key : null;
}
