using System.Globalization;

namespace Fernhallow.Presentation;

/// <summary>Amounts as the player writes them: 13,042 in English, 13.042 in Spanish.</summary>
public static class Numbers
{
    public static string Of(int number)
    {
        if (!Localization.HasInstance || Localization.Instance.indexLanguage is not { } index)
        {
            return number.ToString(CultureInfo.InvariantCulture);
        }
        var code = index.Language[Localization.Instance.selectedLanguage].languageCode.Split(',')[0];
        var isTogether = code == "es" && Math.Abs(number) < 10_000; // Spanish parts only what is longer than a year
        return number.ToString(isTogether ? "0" : "N0", CultureInfo.GetCultureInfo(code));
    }
}
