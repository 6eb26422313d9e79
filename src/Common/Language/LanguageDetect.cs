namespace Fernhallow;

/// <summary>The language in which the player's system speaks.</summary>
public static class LanguageDetect
{
    /// <summary>Codes of the tables for systems that call the language otherwise.</summary>
    private static readonly Dictionary<string, string> _tableCodes = new()
    {
        ["zh-CN"] = "zh-Hans", ["zh-SG"] = "zh-Hans",
        ["zh-TW"] = "zh-Hant", ["zh-HK"] = "zh-Hant", ["he"] = "iw", ["id"] = "in", ["nb"] = "no", ["nn"] = "no",
    };

    /// <summary>Language and country, such as "pt-BR".</summary>
    public static string GetISODevice() => App.Locale.Length > 0 ? App.Locale : "en";

    /// <summary>The code of the text table that fits best.</summary>
    public static string GetISODetected()
    {
        var device = GetISODevice();
        if (_tableCodes.TryGetValue(device, out var table)) return table;
        var language = device.Split('-')[0];
        return _tableCodes.GetValueOrDefault(language, language);
    }
}
