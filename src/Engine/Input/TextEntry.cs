namespace Fernhallow.Engine;

/// <summary>Typed text on its way to the field that has the focus. The window feeds it.</summary>
public static class TextEntry
{
    /// <summary>A field has the focus: the window turns text input on.</summary>
    public static bool WantsText { get; internal set; }

    /// <summary>The field on the screen, next to which the system puts its own suggestions.</summary>
    public static Box Area { get; internal set; }

    public static void Type(string text) { }
}
