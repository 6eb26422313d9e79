using SkiaSharp;
using Topten.RichTextKit;

namespace Fernhallow.Engine;

/// <summary>The game's own font. Letters it lacks come from the fonts of the system.</summary>
public sealed class GameFont : FontMapper
{
    private static readonly string[] _folders = ["content/fonts", "fonts"];

    private const int Light = 600;

    private readonly Dictionary<(int Weight, bool Italic), SKTypeface> _faces = [];

    private GameFont()
    {
    }

    internal static GameFont Instance { get; } = new();

    /// <summary>Whether it holds a letter itself.</summary>
    public static bool Has(System.Text.Rune letter)
    {
        using var font = new SKFont(Instance.TypefaceFromStyle(new Style(), false));
        return font.ContainsGlyph(letter.Value);
    }

    public override SKTypeface TypefaceFromStyle(IStyle style, bool ignoreFontVariants)
    {
        var key = (style.FontWeight, style.FontItalic);
        return _faces.TryGetValue(key, out var face) ? face : Load(key);
    }

    private SKTypeface Load((int Weight, bool Italic) key)
    {
        var (weight, italic) = key;
        var name = weight switch { >= 800 => "ExtraBold", >= 700 => "Bold", _ => "SemiBold" };
        foreach (var folder in _folders)
        {
            var file = Path.Combine(App.Folder, folder, $"OpenSans-{name}{(italic ? "Italic" : "")}.ttf");
            if (!File.Exists(file)) continue;
            // Another program holds it, and the start has to say so.
            if (ContentFile.TryRead(file) is not { } letters) return weight == Light ? OfSystem(weight, italic) : Load((Light, italic));
            return _faces[key] = SKTypeface.FromStream(new MemoryStream(letters)); // Windows keeps long paths from native libraries
        }
        return _faces[key] = OfSystem(weight, italic);
    }

    private static SKTypeface OfSystem(int weight, bool italic) =>
        SKTypeface.FromFamilyName("Open Sans", weight, (int)SKFontStyleWidth.Normal, italic
            ? SKFontStyleSlant.Italic : SKFontStyleSlant.Upright) ?? SKTypeface.Default;
}
