using System.Text;
using SkiaSharp;

namespace Fernhallow.Tests;

/// <summary>
/// Checks that the game's own font has every character of every language, so that the game doesn't depend on the system's fonts.
/// </summary>
public sealed class FontCoverage : IContentCheck
{
    public IEnumerable<string> FindErrors()
    {
        using var face = SKTypeface.FromFile(Path.Combine(GameContent.Folder, "fonts", "OpenSans-Bold.ttf"));
        using var font = new SKFont(face);
        var languages = Localization.Instance.EnglishLanguageNames;
        foreach (var row in TextRows.All)
        {
            foreach (var letter in languages.SelectMany(l => row.Text(l).EnumerateRunes()).Distinct())
            {
                if (!Rune.IsControl(letter) && !font.ContainsGlyph(letter.Value))
                    yield return $"{row.SourceLocation}: the font has no \"{letter}\"";
            }
        }
    }
}
