using System.Text;
using SkiaSharp;

namespace Fernhallow.Tests;

/// <summary>
/// Checks that the game's own font has every character of every language. Only Chinese, Japanese and Korean characters come from the fonts
/// of the player's system.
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
                if (!Rune.IsControl(letter) && !IsEastAsian(letter) && !font.ContainsGlyph(letter.Value))
                    yield return $"{row.SourceLocation}: the font has no \"{letter}\"";
            }
        }
    }

    private static bool IsEastAsian(Rune letter) => letter.Value is (>= 0x1100 and <= 0x11FF) // Korean letters
        or (>= 0x2E80 and <= 0xA4CF) // Chinese characters, Japanese letters, and their punctuation
        or (>= 0xA960 and <= 0xA97F) or (>= 0xAC00 and <= 0xD7FF) // Korean syllables
        or (>= 0xF900 and <= 0xFAFF) or (>= 0xFE30 and <= 0xFE4F) or (>= 0xFF00 and <= 0xFFEF) // variants, such as wide letters
        or (>= 0x20000 and <= 0x3FFFF); // rare Chinese characters
}
