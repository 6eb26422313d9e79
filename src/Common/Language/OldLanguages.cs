/*
 * Supports the move from saved language names to saved codes: Localization.ChooseFirst passes the
 * old name through ConvertOldLanguage, stores the code it gets back and deletes the old entry.
 */
namespace Fernhallow;

/// <summary>Converts the language names that older versions saved, such as "Spanish", into language codes.</summary>
internal static class OldLanguages
{
    /// <summary>
    /// The codes must be ones the text tables use, so Hebrew is "iw" and Indonesian "in", as in
    /// LanguageDetect.
    /// </summary>
    private static readonly Dictionary<string, string> _codes = new()
    {
        ["Afrikaans"] = "af", ["Arabic"] = "ar", ["Basque"] = "eu", ["Belarusian"] = "by", ["Bulgarian"] = "bg", ["Catalan"] = "ca",
        ["Chinese"] = "zh", ["Czech"] = "cs", ["Danish"] = "da", ["Dutch"] = "nl", ["English"] = "en", ["Estonian"] = "et",
        ["Faroese"] = "fo", ["Finnish"] = "fi", ["French"] = "fr", ["German"] = "de", ["Greek"] = "el", ["Hebrew"] = "iw",
        ["Hungarian"] = "hu", ["Icelandic"] = "is", ["Indonesian"] = "in", ["Italian"] = "it", ["Japanese"] = "ja", ["Korean"] = "ko",
        ["Latvian"] = "lv", ["Lithuanian"] = "lt", ["Norwegian"] = "no", ["Polish"] = "pl", ["Portuguese"] = "pt", ["Romanian"] = "ro",
        ["Russian"] = "ru", ["SerboCroatian"] = "sh", ["Slovak"] = "sk", ["Slovenian"] = "sl", ["Spanish"] = "es", ["Swedish"] = "sv",
        ["Thai"] = "th", ["Turkish"] = "tr", ["Ukrainian"] = "uk", ["Vietnamese"] = "vi", ["ChineseSimplified"] = "zh-Hans",
        ["ChineseTraditional"] = "zh-Hant",
    };

    /// <summary>
    /// The match is exact and case-sensitive: "Spanish" gives "es", but "spanish" gives "en", like
    /// any unlisted name.
    /// </summary>
    internal static string CodeOf(string name) => _codes.GetValueOrDefault(name, "en");
}
