using SkiaSharp;
using Topten.RichTextKit;

namespace Fernhallow.Engine;

/// <summary>Provides the game's own font. Letters that are missing in it come from the fonts of the system.</summary>
public sealed class GameFont : FontMapper
{
    private static readonly string[] _folders = ["content/fonts", "fonts"];

    private const int Light = 600;

    private readonly Dictionary<(int Weight, bool Italic), SKTypeface> _faces = [];

    private GameFont()
    {
    }

    internal static GameFont Instance { get; } = new();

    /// <summary>Whether the game's own font contains a letter.</summary>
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
            // Another font is used while another program has locked the file. The message about the locked file needs a font, too.
            if (ContentFile.TryRead(file) is not { } letters) return weight == Light ? OfSystem(weight, italic) : Load((Light, italic));
            return _faces[key] = SKTypeface.FromStream(new MemoryStream(letters)); // native libraries can't open long paths on Windows
        }
        return _faces[key] = OfSystem(weight, italic);
    }

    private static SKTypeface OfSystem(int weight, bool italic) =>
        SKTypeface.FromFamilyName("Open Sans", weight, (int)SKFontStyleWidth.Normal, italic
            ? SKFontStyleSlant.Italic : SKFontStyleSlant.Upright) ?? SKTypeface.Default;
}
