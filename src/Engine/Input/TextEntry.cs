namespace Fernhallow.Engine;

/// <summary>Typed text on its way to the field that has the focus. The window feeds it.</summary>
public static class TextEntry
{
    private static readonly ResetAtRestart _reset = new(() => _field = null);

    private static InputField? _field;

    /// <summary>A field has the focus: the window turns text input on.</summary>
    public static bool WantsText => _field != null;

    /// <summary>The field on the screen, next to which the system puts its own suggestions.</summary>
    public static Box Area
    {
        get
        {
            if (_field is not { } typed) return default;
            var bounds = typed.Owner.Transform.Bounds;
            return new Box(typed.Owner.Transform.ToScreen(bounds.Min), typed.Owner.Transform.ToScreen(bounds.Max));
        }
    }

    public static void Type(string text) => _field?.Insert(text);

    /// <summary>A key that edits went down or repeats: arrows, Home, End, Backspace, Delete, Enter, and A, C, X, V with Control.</summary>
    public static void Edit(Key key) => _field?.Edit(key);

    internal static void Begin(InputField field) => _field = field;

    internal static void End(InputField field)
    {
        if (_field == field) _field = null;
    }
}
