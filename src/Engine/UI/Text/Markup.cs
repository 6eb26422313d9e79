/*
 * Splits a tagged text into runs of one format, which TextLayout adds to its text block in order.
 * Read finds the tags and keeps a stack of earlier formats, and Apply turns each opening tag into
 * a changed copy of the current format.
 */
using System.Globalization;

namespace Fernhallow.Engine;

/// <summary>Part of a text that has the same format everywhere.</summary>
internal readonly record struct TextSpan(string Text, bool Bold, bool Italic, Color? Color, float? Size, string? Link);

/// <summary>Reads the tags of a formatted text. Unknown tags stay in the text as they are.</summary>
internal static class Markup
{
    internal static List<TextSpan> Read(string text)
    {
        var spans = new List<TextSpan>();
        var open = new Stack<(string Tag, TextSpan Before)>();
        var format = new TextSpan();
        var from = 0;
        // After a rejected tag, the search resumes one character later, so in "<<b>" the second
        // bracket still opens a tag.
        for (var at = text.IndexOf('<'); at >= 0; at = text.IndexOf('<', at + 1))
        {
            var end = text.IndexOf('>', at);
            if (end < 0) break;
            var tag = text.AsSpan(at + 1, end - at - 1);
            var next = format;
            if (tag.Length > 1 && tag[0] == '/')
            {
                // Only the innermost open tag can be closed: in "<b><i>x</b>" the last tag stays
                // as text.
                if (!open.TryPeek(out var top) || !tag[1..].SequenceEqual(top.Tag)) continue;
                next = open.Pop().Before;
            }
            else
            {
                var split = tag.IndexOf('=');
                var name = (split < 0 ? tag : tag[..split]).ToString();
                if (Apply(name, split < 0 ? "" : tag[(split + 1)..].Trim('"').ToString(), format) is not { } applied) continue;
                open.Push((name, format));
                next = applied;
            }
            // For "a<b>b</b>" this adds "a", then a bold "b". Adjacent tags add no empty span.
            if (at > from) spans.Add(format with { Text = text[from..at] });
            format = next;
            from = end + 1;
            at = end;
        }
        if (from < text.Length) spans.Add(format with { Text = text[from..] });
        return spans;
    }

    /// <summary>
    /// Null makes Read keep the tag as text, also when a colour or size can't be parsed.
    /// </summary>
    private static TextSpan? Apply(string name, string value, TextSpan format) => name switch
    {
        "b" => format with { Bold = true },
        "i" => format with { Italic = true },
        "link" => format with { Link = value },
        "color" when ColorOf(value) is { } color => format with { Color = color },
        "size" when float.TryParse(value, CultureInfo.InvariantCulture, out var size) => format with { Size = size },
        _ => null,
    };

    private static Color? ColorOf(string value)
    {
        if (value.Length is 7 or 9 && value[0] == '#'
            && uint.TryParse(value.AsSpan(1), NumberStyles.HexNumber, CultureInfo.InvariantCulture, out _)) return Color.Hex(value);
        var named = System.Drawing.Color.FromName(value);
        // FromName also returns a colour for an unknown name, so this check is needed to reject
        // it.
        return named.IsKnownColor ? new Color(named.R / 255f, named.G / 255f, named.B / 255f) : null;
    }
}
