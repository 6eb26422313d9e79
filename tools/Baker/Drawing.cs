using System.Globalization;
using System.Xml;
using System.Xml.Linq;
using SkiaSharp;
using Svg.Skia;

namespace Fernhallow.Tools;

/// <summary>
/// Draws an SVG file: once as a whole, and once for each of its top-level groups. All images have the size of the whole drawing.
/// </summary>
internal static class Drawing
{
    /// <summary>
    /// Borders of UI sprites that keep their size when the sprite is stretched: left, top, right, bottom. The attribute "data-slice" in a
    /// file takes precedence.
    /// </summary>
    private static readonly (string Prefix, string Slice)[] _slices =
    [
        ("ui-panel-inset", "30 30 30 30"), ("ui-panel", "56 56 56 56"), ("ui-button", "40 34 40 40"), ("ui-tab", "40 40 40 20"),
        ("ui-counter", "32 30 32 32"), ("ui-progress", "20 18 20 18"), ("ui-title", "80 0 80 0"),
    ];

    /// <summary>
    /// Beginnings of the names of files with figures, and with all that figures wear or hold. These are drawn with more pixels than the
    /// rest of the world.
    /// </summary>
    private static readonly string[] _figurePrefixes = ["figure-", "face", "tool-", "emotion-", "clothes-", "hair-", "eyes-"];

    /// <exception cref="FormatException">The game can't use the file. The message names file and line.</exception>
    internal static List<BakedSprite> Draw(string file)
    {
        var name = Path.GetFileNameWithoutExtension(file);
        XElement root;
        try
        {
            root = XDocument.Load(file, LoadOptions.SetLineInfo).Root!;
        }
        catch (XmlException xmlError)
        {
            throw new FormatException($"{file}({xmlError.LineNumber},{xmlError.LinePosition}): error: {xmlError.Message}");
        }
        DrawingRules.Check(file, root);
        var box = Numbers(root.Attribute("viewBox")!.Value);
        var kind = DrawingSettings.For(name);
        var groups = root.Elements().Where(static e => e.Name.LocalName == "g" && e.Attribute("id") != null).ToList();
        var baked = new List<BakedSprite>();
        if (kind.WholeScale > 0) baked.Add(
            Bake(kind, name, 0, root, WithChosenState(WithPaletteColors(Outfit.PutOn(file, root))), box, kind.WholeScale));
        if (root.Attribute("data-icon") is { } icon)
        {
            var cut = Numbers(icon.Value);
            var facts = new XElement("svg"); // the icon gets no attributes of the drawing, such as the positions of joints
            var iconKind = DrawingSettings.ForIcon(name);
            baked.Add(
                Bake(iconKind, $"icon-{name}", 0, facts,
                    WithOnlyGroups(WithPaletteColors(root), root.Attribute("data-icon-only")?.Value), cut, iconKind.WholeScale));
        }
        if (kind.PartScale > 0)
        {
            foreach (var (i, group) in groups.Index())
            {
                var alone = new XElement(root);
                var id = group.Attribute("id")!.Value;
                alone.Elements().Where(e => e.Name.LocalName == "g" && e.Attribute("id")?.Value is { } other && other != id)
                    .ToList().ForEach(static e => e.Remove());
                // Shadows have no details, so they need no higher resolution.
                baked.Add(
                    Bake(kind, $"{name}/{id}", i + 1, root, alone, box, id == "shadow" ? MathF.Min(1, kind.PartScale) : kind.PartScale));
            }
        }
        return baked;
    }

    /// <summary>
    /// Colours the groups that are drawn in white, such as "head--skin". The game colours the single groups itself, but a picture of the
    /// whole drawing needs its colours here.
    /// </summary>
    private static XElement WithPaletteColors(XElement root)
    {
        if (root.Attribute("data-tones")?.Value is not { } tones) return root;
        var colored = new XElement(root);
        foreach (var tone in tones.Split(',', StringSplitOptions.TrimEntries))
        {
            var (name, color) = (tone.Split(' ')[0], SKColor.Parse(tone.Split(' ')[1]));
            var fills = colored.Elements().Where(e => e.Attribute("id")?.Value.EndsWith("--" + name, StringComparison.Ordinal) == true)
                .Descendants().Attributes().Where(static a => a.Name.LocalName is "fill" or "stroke" && a.Value.StartsWith('#'));
            foreach (var fill in fills.ToList())
            {
                var own = SKColor.Parse(fill.Value);
                fill.Value = $"#{own.Red * color.Red / 255:X2}{own.Green * color.Green / 255:X2}{own.Blue * color.Blue / 255:X2}";
            }
        }
        return colored;
    }

    /// <summary>
    /// Keeps only one of the groups whose names begin with "state-". The game shows one of these groups at a time. The attribute
    /// "data-state" names the group for pictures of the whole drawing.
    /// </summary>
    private static XElement WithChosenState(XElement root)
    {
        if (root.Attribute("data-state")?.Value is not { } state) return root;
        var shown = new XElement(root);
        shown.Elements().Where(e => e.Attribute("id")?.Value is { } id
            && id.StartsWith("state-", StringComparison.Ordinal) && !$"{id}-".StartsWith($"state-{state}-", StringComparison.Ordinal))
            .ToList().ForEach(static e => e.Remove());
        return shown;
    }

    /// <summary>
    /// Keeps only some groups of a drawing, or all of them for null. A colour in a group's name is ignored: "head" also means "head--skin".
    /// </summary>
    private static XElement WithOnlyGroups(XElement root, string? groups)
    {
        if (groups == null) return root;
        var (wanted, less) = (groups.Split(' '), new XElement(root));
        less.Elements().Where(e => e.Attribute("id")?.Value is { } id && !wanted.Contains(id.Split("--")[0]))
            .ToList().ForEach(static e => e.Remove());
        return less;
    }

    private static BakedSprite Bake(DrawingSettings kind, string name, int part, XElement root, XElement svg, float[] box, float scale)
    {
        using var picture = new SKSvg();
        picture.FromSvg(svg.ToString(SaveOptions.DisableFormatting));
        var info = BakedSprite.Info((int)MathF.Ceiling(box[2] * scale), (int)MathF.Ceiling(box[3] * scale));
        using var bitmap = new SKBitmap(info);
        using (var canvas = new SKCanvas(bitmap))
        {
            canvas.Clear();
            canvas.Scale(scale);
            canvas.Translate(-box[0], -box[1]);
            if (picture.Picture != null) canvas.DrawPicture(picture.Picture);
        }
        var pixels = bitmap.GetPixelSpan();
        return BakedSprite.Cut(kind.Pages, Facts(name, part, root, box), scale, pixels, info.Width * 4,
            Trim(pixels, info.Width, info.Height));
    }

    private static string Facts(string name, int part, XElement root, float[] box)
    {
        string Text(string attribute) => root.Attribute(attribute)?.Value.Trim() ?? "";
        var pivot = Text("data-pivot") is { Length: > 0 } given ? string.Join(
            ' ', given.Split([' ', ','], StringSplitOptions.RemoveEmptyEntries)) : $"{Write(box[2] / 2)} {Write(box[3] / 2)}";
        var file = name.Split('/')[0];
        var units = Array.Exists(_figurePrefixes, w => file.StartsWith(w, StringComparison.Ordinal)) ? "416" : "192";
        var slice = Text("data-slice");
        if (slice.Length == 0) slice = Array.Find(_slices, s => file.StartsWith(s.Prefix, StringComparison.Ordinal)).Slice ?? "";
        return string.Join('\t', name, part, $"{Write(box[2])} {Write(box[3])}",
            pivot, units, slice, Text("data-lights"), Text("data-joints"), Text("data-tones"));
    }

    private static (int Left, int Top, int Width, int Height) Trim(ReadOnlySpan<byte> pixels, int width, int height)
    {
        var (left, top, right, bottom) = (width, height, 0, 0);
        for (var y = 0; y < height; y++)
        {
            var row = pixels.Slice(y * width * 4, width * 4);
            var first = row.IndexOfAnyExcept((byte)0);
            if (first < 0) continue;
            top = Math.Min(top, y);
            bottom = y + 1;
            left = Math.Min(left, first / 4);
            right = Math.Max(right, row.LastIndexOfAnyExcept((byte)0) / 4 + 1);
        }
        return right == 0 ? (0, 0, 0, 0) : (left, top, right - left, bottom - top);
    }

    private static float[] Numbers(string text) =>
        [.. text.Split([' ', ','], StringSplitOptions.RemoveEmptyEntries).Select(static n => float.Parse(n, CultureInfo.InvariantCulture))];

    private static string Write(float number) => number.ToString("0.##", CultureInfo.InvariantCulture);
}
