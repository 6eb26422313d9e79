namespace Fernhallow;

/// <summary>One language of the text tables. Its position in the index is its number everywhere.</summary>
public sealed class LanguageDefinition
{
    /// <summary>One code, or several separated by commas; the first is the one that is saved.</summary>
    public string languageCode = "";
    public string languageHeader = "";
    public string languageEnName = "";
    public string languageOrig = "";

    /// <summary>"ltr" or "rtl".</summary>
    public string languageDirection = "ltr";
    public string fontTTF = "";
    public string fontSdf = "";
}
