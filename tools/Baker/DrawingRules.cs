/*
 * Validates a loaded drawing before Drawing.Draw reads numbers from it, and throws at the first
 * violation. Check first demands a viewBox, then matches the root's known attributes against
 * regular expressions, and finally walks the elements below the root for content that would draw
 * wrongly.
 */
using System.Text.RegularExpressions;
using System.Xml;
using System.Xml.Linq;

namespace Fernhallow.Tools;

/// <summary>Checks that a drawing contains only what the game can use.</summary>
internal static class DrawingRules
{
    /// <summary>
    /// Accepts "12" and "-0.5", but not ".5", "+3" or "1e3".
    /// </summary>
    private const string Number = @"-?\d+(\.\d+)?";
    private const string Separator = @"[ ,]+";

    private static readonly (string Attribute, string Form, string Example)[] _attributes =
    [
        ("viewBox", $"{Number}({Separator}{Number}){{3}}", "0 0 256 304"),
        ("data-pivot", $"{Number}{Separator}{Number}", "128 280"),
        ("data-slice", $"{Number}({Separator}{Number}){{3}}", "56 56 56 56"),
        ("data-icon", $"{Number}({Separator}{Number}){{3}}", "58 166 140 100"),
        ("data-lights", List($"{Number} {Number} {Number}"), "88 139 26, 163 189 40"),
        ("data-joints", List($"[a-z0-9-]+ {Number} {Number}"), "head 128 186, tail 146 246"),
        ("data-outfit", "clothes-[a-z-]+( clothes-[a-z-]+)*", "clothes-shirt-knit clothes-pants-denim"),
        ("data-tones", List("[a-z-]+ #[0-9A-Fa-f]{6}"), "skin #F6944A, hair #FFB36B"),
    ];

    /// <exception cref="FormatException">The game can't use the drawing. The message names file and line.</exception>
    internal static void Check(string file, XElement root)
    {
        if (root.Attribute("viewBox") == null) throw Error(root, "the drawing has no viewBox");
        foreach (var (name, form, example) in _attributes)
        {
            // A missing attribute passes. The anchors make the form cover the whole trimmed value,
            // so a viewBox with five numbers fails.
            if (root.Attribute(name) is { } attribute && !Regex.IsMatch(attribute.Value.Trim(), $"^{form}$"))
                throw Error(attribute, $"{name}=\"{attribute.Value}\" should look like \"{example}\"");
        }
        foreach (var element in root.Descendants())
        {
            if (element.Name.LocalName == "text") throw Error(element, "text would look different on every machine; draw its outlines");
            if (element.Attribute("style")?.Value.Contains("transform", StringComparison.Ordinal) == true)
                throw Error(element, "a transform in a style is ignored; use the attribute");
        }

        // The position comes from the parser, so the document has to be loaded with
        // LoadOptions.SetLineInfo; otherwise both numbers are 0.
        FormatException Error(IXmlLineInfo at, string message) => new($"{file}({at.LineNumber},{at.LinePosition}): error: {message}");
    }

    /// <summary>
    /// Needs at least one entry, so an empty value fails. "a 1 2,b 3 4" fits the form of joints,
    /// but a space before the comma doesn't.
    /// </summary>
    private static string List(string entry) => $"{entry}(, *{entry})*";
}
