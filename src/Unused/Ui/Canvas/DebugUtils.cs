namespace Fernhallow;

/// <summary>Highlights lines of the log.</summary>
public static class DebugUtils
{
    /// <param name="color">A name, such as "red", or "#RRGGBB".</param>
    public static string Colorize(string text, string color, bool bold) => (bold ? $"<b>{text}</b>" : text).SetColor(color);
}
