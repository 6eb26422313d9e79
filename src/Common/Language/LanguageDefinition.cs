namespace Fernhallow;

/// <summary>
/// Names, writing direction and fonts of one language. Its index in <see cref="IndexObject.Language"/> is the language's number everywhere
/// in the game.
/// </summary>
public sealed class LanguageDefinition
{
    /// <summary>
    /// The language's code, or several codes separated by commas. The first one is saved when the player chooses the language.
    /// </summary>
    public string languageCode = "";
    public string languageHeader = "";
    public string languageEnName = "";
    public string languageOrig = "";

    /// <summary>The writing direction: "ltr" or "rtl".</summary>
    public string languageDirection = "ltr";
    public string fontTTF = "";
    public string fontSdf = "";
}
