namespace Fernhallow;

/// <summary>All texts of one language, in the order of <see cref="IndexObject.Keys"/>. An empty text counts as missing.</summary>
public sealed class LanguageObject : DataAsset
{
    private readonly List<string> Values = [];

    public LanguageObject() { }

    public LanguageObject(string language) => this.language = language;

    public int index;
    public string languageCode = "";
    public string languageHeader = "";
    public string language = "";
    public string languageOrig = "";
    public string languageDirection = "ltr";
    public string fontTTF = "";
    public string fontSdf = "";

    public int Count => Values.Count;

    public string? GetText(int index) => index >= 0 && index < Values.Count && Values[index].Length > 0 ? Values[index] : null;

    public void addText(string text) => Values.Add(text);

    public string GetAllTexts() => string.Concat(Values);

    public IReadOnlyList<string> GetAllTextsList() => Values;

    /// <summary>All characters that the texts use, each of them once, in the order of their first use.</summary>
    public string GetAllCharacters() => string.Concat(GetAllTexts().Distinct());
}
