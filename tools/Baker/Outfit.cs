using System.Text.RegularExpressions;
using System.Xml.Linq;

namespace Fernhallow.Tools;

/// <summary>
/// Clothes that a figure wears in small pictures. The figure's attribute "data-outfit" names their drawings. The single parts of the figure
/// stay without clothes, because the game dresses them.
/// </summary>
internal static partial class Outfit
{
    /// <summary>The slots of clothes from back to front, each with the group of the figure that it covers.</summary>
    private static readonly (string Slot, string Over)[] _slots =
    [
        ("leg-l", "leg-l"), ("leg-r", "leg-r"), ("body", "body"), ("hips", "body"), ("body-front", "body"),
        ("arm-l", "arm-l"), ("arm-r", "arm-r"), ("head-accessory", "eyes"),
    ];

    /// <summary>
    /// The SVG files of the clothes that a drawing names. The drawing has to be drawn again when one of these files changes.
    /// </summary>
    /// <exception cref="FormatException">One of the files is missing.</exception>
    internal static IEnumerable<string> FilesWornIn(string file)
    {
        if (Named().Match(File.ReadAllText(file)) is not { Success: true } named) yield break;
        foreach (var name in named.Groups[1].Value.Split(' ', StringSplitOptions.RemoveEmptyEntries))
        {
            var piece = Path.Combine(Path.GetDirectoryName(file)!, name + ".svg");
            if (!File.Exists(piece)) throw new FormatException($"{file}: error: data-outfit names \"{name}\", but there is no {name}.svg");
            yield return piece;
        }
    }

    internal static XElement PutOn(string file, XElement figure)
    {
        var clothes = FilesWornIn(file).Select(Read).ToArray();
        if (clothes.Length == 0) return figure;
        var dressed = new XElement(figure);
        foreach (var piece in clothes) dressed.AddFirst(piece.Elements().Where(static e => e.Name.LocalName == "defs"));
        foreach (var covered in _slots.GroupBy(static s => s.Over, static s => s.Slot))
        {
            var own = dressed.Elements().Last(e => e.Attribute("id")?.Value.Split("--")[0] == covered.Key);
            own.AddAfterSelf(covered.SelectMany(slot => clothes.Elements().Where(e => e.Attribute("id")?.Value == slot)));
        }
        return dressed;
    }

    /// <summary>
    /// Reads a drawing and puts the file's name in front of its ids. All files use ids such as "a" and "b", which would get mixed up.
    /// </summary>
    private static XElement Read(string file) =>
        XElement.Parse(Clip().Replace(File.ReadAllText(file), "$1" + Path.GetFileNameWithoutExtension(file) + "-$2"));

    [GeneratedRegex(@"\sdata-outfit=""([^""]*)""")]
    private static partial Regex Named();

    [GeneratedRegex(@"(url\(#|<(?:clipPath|linearGradient|radialGradient) id="")([^"")]+)")]
    private static partial Regex Clip();
}
