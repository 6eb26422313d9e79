using System.Text;
using SkiaSharp;

namespace Fernhallow.Tests;

/// <summary>The game's own font has every letter of every language on offer: no player depends on what the system has installed.</summary>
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
