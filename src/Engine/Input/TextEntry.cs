namespace Fernhallow.Engine;

/// <summary>Passes typed text from the window to the text field that has the focus.</summary>
public static class TextEntry
{
    private static readonly ResetAtRestart _reset = new(() => (_field, _dropsComposed) = (null, false));

    private static InputField? _field;
    private static bool _dropsComposed;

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

    public static void Type(string text) => _field?.Insert(text);

    /// <summary>
    /// Sets the letters that the system is composing. The text field shows them underlined. An empty text ends the composition.
    /// </summary>
    /// <param name="caret">Position of the caret within these letters.</param>
    public static void Compose(string text, int caret) => _field?.Compose(text, caret);

    /// <summary>
    /// Edits the text when a key goes down or repeats: arrows, Home, End, Backspace, Delete, Enter, and A, C, X, V with Control.
    /// </summary>
    public static void Edit(Key key) => _field?.Edit(key);

    /// <summary>
    /// Returns true once after the text field has discarded the letters that were being composed. The system must then discard them, too.
    /// </summary>
    internal static bool TakeDropped()
    {
        var drops = _dropsComposed;
        _dropsComposed = false;
        return drops;
    }

    internal static void DropComposed() => _dropsComposed = true;

    internal static void Begin(InputField field) => _field = field;

    internal static void End(InputField field)
    {
        if (_field == field) _field = null;
    }
}
