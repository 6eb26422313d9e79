namespace Fernhallow.Engine;

/// <summary>Passes typed text from the window to the text field that has the focus.</summary>
public static class TextEntry
{
    /// <summary>
    /// Seconds for which the system may still send letters that a text field has already taken. Some input methods type the composed
    /// letters when they are told to discard them.
    /// </summary>
    private const double EchoSeconds = 0.5;

    private static readonly ResetAtRestart _reset = new(() => (_field, _dropsComposed, _echo) = (null, false, default));

    private static InputField? _field;
    private static bool _dropsComposed;
    private static (string Letters, double Until) _echo;

    /// <summary>Whether a text field has the focus. The window then turns text input on.</summary>
    public static bool WantsText => _field != null;

    internal static InputField? Field => _field;

    /// <summary>Position of the text field on the screen. The system shows its suggestions next to it.</summary>
    public static RectF Area
    {
        get
        {
            if (_field is not { } typed) return default;
            var bounds = typed.Owner.Transform.Bounds;
            return new RectF(typed.Owner.Transform.ToScreen(bounds.Min), typed.Owner.Transform.ToScreen(bounds.Max));
        }
    }

    /// <summary>Whether the system is composing letters, for example Chinese ones. The game must ignore all keys meanwhile.</summary>
    public static bool IsComposing => _field is { Composed.Length: > 0 };

    /// <summary>Distance of the caret from the left edge of <see cref="Area"/>.</summary>
    public static float CaretOffset => _field?.CaretOffset ?? 0;

    public static void Type(string text)
    {
        var isEcho = text == _echo.Letters && Time.RealSeconds < _echo.Until;
        _echo = default;
        if (!isEcho) _field?.Insert(text);
    }

    /// <summary>
    /// Sets the letters that the system is composing. The text field shows them underlined. An empty text ends the composition.
    /// </summary>
    /// <param name="caret">Position of the caret within these letters.</param>
    public static void Compose(string text, int caret)
    {
        if (text.Length > 0) _echo = default;
        _field?.Compose(text, caret);
    }

    /// <summary>
    /// Edits the text when a key goes down or repeats: arrows, Home, End, Backspace, Delete, Enter, and A, C, X, V with Control.
    /// </summary>
    public static void Edit(Key key) => _field?.Edit(key);

    /// <summary>
    /// Returns true once after the text field has ended a composition. The system must then discard the composed letters.
    /// </summary>
    internal static bool TakeDropped()
    {
        var drops = _dropsComposed;
        _dropsComposed = false;
        return drops;
    }

    /// <param name="letters">The letters that were being composed.</param>
    internal static void EndComposing(string letters) => (_dropsComposed, _echo) = (true, (letters, Time.RealSeconds + EchoSeconds));

    internal static void Begin(InputField field) => _field = field;

    internal static void End(InputField field)
    {
        if (_field == field) _field = null;
    }
}
