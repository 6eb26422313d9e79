using System.Text;

namespace Fernhallow;

/// <summary>
/// Logs the letters of each language that are missing in the font for this language. A language without texts or without a font in this
/// component is skipped.
/// </summary>
public sealed class CheckSdfFont : Component
{
    public FontAsset? fontCN { get; set; }
    public FontAsset? fontJP { get; set; }
    public FontAsset? fontKO { get; set; }

    /// <summary>Font of the language in which the game is written.</summary>
    public FontAsset? fontORG { get; set; }
    public FontAsset? fontRU { get; set; }
    public FontAsset? fontTH { get; set; }
    public FontAsset? fontVT { get; set; }

    public List<Rune> missingCharsCN { get; } = [];
    public List<Rune> missingCharsJP { get; } = [];
    public List<Rune> missingCharsKO { get; } = [];
    public List<Rune> missingCharsORG { get; } = [];
    public List<Rune> missingCharsRU { get; } = [];
    public List<Rune> missingCharsTH { get; } = [];
    public List<Rune> missingCharsVT { get; } = [];

    /// <summary>The letters that a font lacks, each once, in the order of their first use.</summary>
    public static List<Rune> FindMissingChars(string chars, FontAsset font) =>
        [.. chars.EnumerateRunes().Distinct().Where(letter => !Rune.IsControl(letter) && !font.HasCharacter(letter))];

    protected override void OnStarted()
    {
        Check("China: ", "zh", fontCN, missingCharsCN);
        Check("Japan: ", "ja", fontJP, missingCharsJP);
        Check("Korean: ", "ko", fontKO, missingCharsKO);
        Check("Original: ", "", fontORG, missingCharsORG);
        Check("Russian: ", "ru", fontRU, missingCharsRU);
        Check("Thai: ", "th", fontTH, missingCharsTH);
        Check("Vietnamese: ", "vi", fontVT, missingCharsVT);
    }

    private static void Check(string title, string code, FontAsset? font, List<Rune> missing)
    {
        missing.Clear();
        if (font != null && TextsIn(code) is { } texts) missing.AddRange(FindMissingChars(texts.GetAllTexts(), font));
        Log.Info(title + string.Concat(missing));
    }

    private static LanguageObject? TextsIn(string code)
    {
        var texts = Localization.Instance;
        return code.Length == 0 ? texts.fallbackLanguageObject
            : texts.indexLanguage?.Language.Find(l => l.languageCode.StartsWith(code, StringComparison.Ordinal)) is { } language
                ? Resources.Load<LanguageObject>(Localization.LanguagePath(language)) : null;
    }
}
