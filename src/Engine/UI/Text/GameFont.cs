using SkiaSharp;
using Topten.RichTextKit;

namespace Fernhallow.Engine;

/// <summary>The game's own font. Letters it lacks come from the fonts of the system.</summary>
internal sealed class GameFont : FontMapper
{
    private static readonly string[] _folders = ["content/fonts", "fonts"];

    private readonly Dictionary<(int Weight, bool Italic), SKTypeface> _faces = [];

    private GameFont()
    {
    }

    internal static GameFont Instance { get; } = new();

    public override SKTypeface TypefaceFromStyle(IStyle style, bool ignoreFontVariants)
    {
        var key = (style.FontWeight, style.FontItalic);
        if (!_faces.TryGetValue(key, out var face)) _faces[key] = face = Load(style.FontWeight, style.FontItalic);
        return face;
    }

    private static SKTypeface Load(int weight, bool italic)
    {
        var name = weight switch { >= 800 => "ExtraBold", >= 700 => "Bold", _ => "SemiBold" };
        foreach (var folder in _folders)
        {
            var file = Path.Combine(App.Folder, folder, $"OpenSans-{name}{(italic ? "Italic" : "")}.ttf");
            if (!File.Exists(file)) continue;
            return SKTypeface.FromStream(ContentFile.Read(file, File.OpenRead)); // Windows keeps long paths from native libraries
        }
        return SKTypeface.FromFamilyName("Open Sans", weight, (int)SKFontStyleWidth.Normal, italic
            ? SKFontStyleSlant.Italic : SKFontStyleSlant.Upright) ?? SKTypeface.Default;
    }
}
