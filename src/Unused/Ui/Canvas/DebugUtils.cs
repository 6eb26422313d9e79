namespace Fernhallow;

/// <summary>Makes lines of the log stand out.</summary>
public static class DebugUtils
{
    /// <param name="color">A name, such as "red", or "#RRGGBB".</param>
    public static string Colorize(string text, string color, bool bold) => (bold ? $"<b>{text}</b>" : text).SetColor(color);
}
