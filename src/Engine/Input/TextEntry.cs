namespace Fernhallow.Engine;

/// <summary>Typed text on its way to the field that has the focus. The window feeds it.</summary>
public static class TextEntry
{
    private static readonly ResetAtRestart _reset = new(() => (_field, _dropsComposed) = (null, false));

    private static InputField? _field;
    private static bool _dropsComposed;

    /// <summary>A field has the focus: the window turns text input on.</summary>
    public static bool WantsText => _field != null;

    internal static InputField? Field => _field;

    /// <summary>The field on the screen, next to which the system puts its own suggestions.</summary>
    public static RectF Area
    {
        get
        {
            if (_field is not { } typed) return default;
            var bounds = typed.Owner.Transform.Bounds;
            return new RectF(typed.Owner.Transform.ToScreen(bounds.Min), typed.Owner.Transform.ToScreen(bounds.Max));
        }
    }

    /// <summary>The system puts letters together, as for Chinese names: its keys are not the game's meanwhile.</summary>
    public static bool IsComposing => _field is { Composed.Length: > 0 };

    /// <summary>Where the caret stands, from the left edge of <see cref="Area"/>.</summary>
    public static float CaretOffset => _field?.CaretOffset ?? 0;

    public static void Type(string text) => _field?.Insert(text);

    /// <summary>Letters that are still being put together; the field shows them underlined. None when it is over.</summary>
    /// <param name="caret">The place of the caret in them.</param>
    public static void Compose(string text, int caret) => _field?.Compose(text, caret);

    /// <summary>A key that edits went down or repeats: arrows, Home, End, Backspace, Delete, Enter, and A, C, X, V with Control.</summary>
    public static void Edit(Key key) => _field?.Edit(key);

    /// <summary>Tells once that the field gave up what was being put together, so that the system forgets it too.</summary>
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
