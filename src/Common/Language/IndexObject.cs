/*
 * Numbers the text keys in the order in which they are added and keeps the list of languages.
 * AddKey writes each key to the list and its index to a dictionary, so lookups work in both
 * directions without a search. Keys must therefore be added through AddKey, not to the list
 * itself. The name lists for menus all go through Names.
 */
namespace Fernhallow;

/// <summary>
/// All keys and languages of the text tables. A key and its text have the same index: the text stands in a <see cref="LanguageObject"/>.
/// </summary>
public sealed class IndexObject : DataAsset
{
    private readonly Dictionary<string, int> _positions = new(StringComparer.Ordinal);

    public List<string> Keys { get; } = [];

    public List<LanguageDefinition> Language { get; } = [];

    /// <summary>
    /// The pair "\r\n" counts only on systems where it is the line break.
    /// </summary>
    public static bool IsLineBreak(string text) => text is "\r" or "\n" || (text.Length == 2 && text == Environment.NewLine);

    public bool KeyExist(string key) => _positions.ContainsKey(key);

    public string GetKey(int index) => Keys[index];

    /// <summary>Index of the key, or -1 if the key is unknown.</summary>
    public int IndexOf(string key) => _positions.GetValueOrDefault(key, -1);

    public bool AddKey(string key)
    {
        // The count before the addition is the index that the key is about to get: 0 for the first
        // one. If the key is known, TryAdd changes nothing, and both collections stay in step.
        if (!_positions.TryAdd(key, Keys.Count))
        {
            Log.Info("Key " + key + " already exist");
            return false;
        }
        Keys.Add(key);
        return true;
    }

    public void AddLanguage() => Language.Add(new LanguageDefinition());

    public void AddLanguage(string isoCode) => Language.Add(new LanguageDefinition { languageCode = isoCode });

    public void AddLanguage(string isoCode, string name, string origName, string languageDirection, string fontTTF, string fontSdf) =>
        Language.Add(new LanguageDefinition
        {
            languageCode = isoCode,
            languageHeader = name,
            languageEnName = name,
            languageOrig = origName,
            languageDirection = languageDirection,
            fontTTF = fontTTF,
            fontSdf = fontSdf,
        });

    public List<string> EnglishLanguageNames(IReadOnlyList<int> supported) => Names(supported, static l => l.languageEnName);

    public List<string> LocalizedLanguageNames(IReadOnlyList<int> supported) => Names(supported, static l => l.languageOrig);

    public List<string> LanguageCodes(IReadOnlyList<int> supported) => Names(supported, static l => l.languageCode);

    /// <summary>
    /// The numbers are indexes into Language, and their order is kept: [2, 0] gives the third name,
    /// then the first. An empty list stands for all languages.
    /// </summary>
    private List<string> Names(IReadOnlyList<int> supported, Func<LanguageDefinition, string> name) =>
        supported.Count == 0 ? [.. Language.Select(name)] : [.. supported.Select(i => name(Language[i]))];
}
