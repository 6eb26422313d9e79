namespace Fernhallow;

/// <summary>Detects the language of the player's system.</summary>
public static class LanguageDetect
{
    /// <summary>
    /// Converts the system's language codes into the codes of the text tables. Languages with the same code in both are not listed.
    /// </summary>
    private static readonly Dictionary<string, string> _tableCodes = new()
    {
        ["zh-CN"] = "zh-Hans", ["zh-SG"] = "zh-Hans",
        ["zh-TW"] = "zh-Hant", ["zh-HK"] = "zh-Hant", ["he"] = "iw", ["id"] = "in", ["nb"] = "no", ["nn"] = "no",
    };

    /// <summary>Language and country of the system, such as "pt-BR". If they are unknown, the result is "en".</summary>
    public static string GetISODevice() => App.Locale.Length > 0 ? App.Locale : "en";

    /// <summary>The system's language, as the code that the text tables use for it.</summary>
    public static string GetISODetected()
    {
        var device = GetISODevice();
        if (_tableCodes.TryGetValue(device, out var table)) return table;
        var language = device.Split('-')[0];
        return _tableCodes.GetValueOrDefault(language, language);
    }

    /// <summary>Returns the code that fits the system's language best. Null if none of the codes is for this language.</summary>
    internal static string? FindBest(IReadOnlyCollection<string> codes)
    {
        var device = GetISODevice();
        var language = device.Split('-')[0];
        return ((string[])[device, GetISODetected(), language]).FirstOrDefault(codes.Contains)
            // Texts for another country are better than English texts. Chinese is an exception, because its countries use two scripts.
            ?? (language == "zh" ? null : codes.FirstOrDefault(c => c.StartsWith(language + "-", StringComparison.Ordinal)));
    }
}
