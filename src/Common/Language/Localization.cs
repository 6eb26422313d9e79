using System.Globalization;

namespace Fernhallow;

/// <summary>Gives every text that the player reads, in the chosen language: <c>Localization.Get("Store_Title")</c>.</summary>
public sealed class Localization : DataAsset
{
    internal const string LanguageKey = "Verbanix.SelectedLanguage";

    private static readonly Dictionary<string, int> languagesCodes = new(StringComparer.Ordinal);
    private static readonly HashSet<string> _missing = new(StringComparer.Ordinal);
    private static Localization? _instance;

    private static readonly ResetAtRestart _reset = new(() =>
    {
        _missing.Clear();
        _instance = null;
        languagesCodes.Clear();
    });

    public static event Action? OnLanguageChanged;

    /// <summary>Raised after the language has changed, so that every registered text refreshes itself.</summary>
    public event Action? Localize;

    public FontAsset? CurrentSdfFont { get; private set; }
    public FontAsset? CurrentFont { get; private set; }
    public FontMaterialPack? CurrentFontMaterial { get; private set; }
    public FontAsset? FallbackSdfFont { get; init; }
    public FontAsset? FallbackFont { get; init; }
    public FontMaterialPack? FallbackFontMaterial { get; init; }
    public IndexObject? indexLanguage { get; init; }
    public LanguageObject? fallbackLanguageObject { get; init; }
    public ParametersObject? parametersFile { get; init; }
    public LanguageObject? selectedLanguageObject { get; private set; }

    /// <summary>Numbers of the languages that the player can choose. An empty list allows all languages.</summary>
    public List<int> supportedLanguages { get; } = [];
    public int selectedLanguage { get; set; }
    public int fallbackLanguage { get; set; }

    public static Localization Instance
    {
        get
        {
            if (!HasInstance) Log.Error("Could not load Localization Settings from Resources");
            return _instance!;
        }
    }

    public static bool HasInstance
    {
        get
        {
            if (_instance == null)
            {
                _instance = Resources.Load<Localization>("Localization");
                _instance?.ChooseFirst();
            }
            return _instance != null;
        }
    }

    public IReadOnlyList<int> SupportedLanguages => supportedLanguages;

    public int FallbackLanguage { get => fallbackLanguage; set => fallbackLanguage = value; }

    /// <summary>Number of the chosen language. Setting it saves the choice and refreshes all registered texts.</summary>
    public int SelectedLanguage { get => selectedLanguage; set => Apply(value); }

    public int SelectedLanguageIndex => supportedLanguages.Count > 0 ? supportedLanguages.IndexOf(selectedLanguage) : selectedLanguage;

    public LanguageDirection SelectedLanguageDirection => GetLanguageDirection(selectedLanguage);

    public List<string> EnglishLanguageNames => indexLanguage?.EnglishLanguageNames(supportedLanguages) ?? [];

    public List<string> LocalizedLanguageNames => indexLanguage?.LocalizedLanguageNames(supportedLanguages) ?? [];

    public List<string> LanguageCodes => indexLanguage?.LanguageCodes(supportedLanguages) ?? [];

    public string EnglishLanguageName => Get("LANGUAGE_EN");

    public string LocalizedLanguageName => Get("MENU_LANGUAGE_THIS");

    /// <summary>
    /// Returns the text of a key, with its tokens replaced by their values. If the key has no text, the result is the key in brackets, and
    /// an error is logged.
    /// </summary>
    public static string Get(string key, params IReadOnlyList<string> variables) => Get(key, false, variables);

    public static string Get(string key, bool onlyFalback, params IReadOnlyList<string> variables)
    {
        var fallbackText = false;
        return Get(key, ref fallbackText, onlyFalback, variables);
    }

    /// <param name="fallbackText">True after the call if the text comes from the fallback language.</param>
    public static string Get(string key, ref bool fallbackText, bool onlyFalback, params IReadOnlyList<string> variables)
    {
        fallbackText = false;
        if (!HasInstance) return Bracketed(key);
        if (!_instance!.HasKey(key)) return ReportMissing(key);
        return SubstituteVariables(_instance.FindText(key, onlyFalback, ref fallbackText), false, variables);
    }

    public static string GetFormat(string key, params object[] arguments)
    {
        var fallbackText = false;
        return GetFormat(key, ref fallbackText, arguments);
    }

    /// <summary>
    /// Returns the singular or the plural from a text such as "coin|coins", depending on the amount. The text may contain the amount as
    /// "{0}".
    /// </summary>
    public static string GetPlural(string key, string amount)
    {
        var words = Get(key).Split('|');
        return (amount == "1" ? words[0] : words[^1]).Replace("{0}", amount, StringComparison.Ordinal);
    }

    /// <summary>Returns the text of a key, with "{0}", "{1}" … replaced by the arguments.</summary>
    public static string GetFormat(string key, ref bool fallbackText, params object[] arguments)
    {
        var text = Get(key, ref fallbackText, false);
        if (key.Length == 0 || arguments.Length == 0) return text;
        try
        {
            return string.Format(CultureInfo.InvariantCulture, text, arguments);
        }
        catch (FormatException)
        {
            // The text is returned as it is, because a misplaced brace in a translation must not make a whole screen fail.
            Log.Warning($"The text of {key} has an invalid placeholder: {text}");
            return text;
        }
    }

    /// <summary>Whether <paramref name="text"/> is the text of the key in any of the languages.</summary>
    public static bool IsTextOf(string key, string text) => HasInstance && _instance!.indexLanguage is { } index
        && index.Language.Exists(l => Resources.Load<LanguageObject>(LanguagePath(l))?.GetText(index.IndexOf(key)) == text);

    public static bool KeyExist(string key) => HasInstance && _instance!.HasKey(key);

    /// <summary>Returns the value of an extra column of the text tables, such as "ActorID", for a key. Null if the cell is empty.</summary>
    public static string? GetCommand(string key, string command) =>
        HasInstance && _instance!.indexLanguage is { } index ? _instance.parametersFile?.GetParameter(index.IndexOf(key), command) : null;

    public static bool CommandExist(string key) =>
        HasInstance && _instance!.indexLanguage is { } index && _instance.parametersFile?.GetParameters(index.IndexOf(key)) != null;

    public static IReadOnlyList<string> GetKeys() => HasInstance ? _instance!.indexLanguage?.Keys ?? [] : [];

    public static string GetAllText() => HasInstance ? _instance!.selectedLanguageObject?.GetAllTexts() ?? "" : "";

    public static string SubstituteVariables(string input, params IReadOnlyList<string> variables) =>
        SubstituteVariables(input, false, variables);

    public static string SubstituteVariables(string input, bool fallbackOnly, params IReadOnlyList<string> variables) =>
        SubstituteVariables(
            input, HasInstance ? fallbackOnly ? _instance!.fallbackLanguageObject : _instance!.selectedLanguageObject : null, variables);

    public static string SubstituteVariables(string input, LanguageObject? customLang, params IReadOnlyList<string> variables) =>
        TextTokens.Fill(input, key => HasInstance && _instance!.HasKey(key)
            ? customLang?.GetText(_instance.indexLanguage!.IndexOf(key)) ?? "" : null, variables);

    /// <summary>Inserts zero-width spaces into long words, so that lines can break in scripts that don't use spaces.</summary>
    public static string BreakWithInvisibleSpaces(string text, int maxCharacterLength) => InvisibleSpaces.Break(text, maxCharacterLength);

    public static string ConvertOldLanguage(string name) => OldLanguages.CodeOf(name);

    public LanguageDirection GetLanguageDirection(int index) =>
        indexLanguage != null && index >= 0 && index < indexLanguage.Language.Count
            && indexLanguage.Language[index].languageDirection == "rtl"
            ? LanguageDirection.RightToLeft
            : LanguageDirection.LeftToRight;

    public bool IsLanguageSupported(int index) => supportedLanguages.Count == 0 || supportedLanguages.Contains(index);

    public void SelectLanguage(int index) =>
        SelectedLanguage = supportedLanguages.Count > 0 && !supportedLanguages.Contains(index) ? fallbackLanguage : index;

    /// <summary>Chooses a language by its code. An unknown code changes nothing.</summary>
    public void SelectLanguage(string code)
    {
        if (!languagesCodes.TryGetValue(code, out var index)) return;
        SelectLanguage(index);
        OnLanguageChanged.Raise();
    }

    public int GetLanguageIndex(string code) => languagesCodes.GetValueOrDefault(code, fallbackLanguage);

    public int SetStringAsSystemLanguage(string code) => GetLanguageIndex(code);

    /// <summary>
    /// Refreshes a text now, and again whenever the language changes. A text that is added twice is still refreshed only once. Components
    /// are removed automatically.
    /// </summary>
    public void AddOnLocalizeEvent(ILocalize localize)
    {
        Localize -= localize.OnLocalize;
        if (localize is Component part) part.Listen(this, l => l.Localize += localize.OnLocalize, l => l.Localize -= localize.OnLocalize);
        else Localize += localize.OnLocalize;
        localize.OnLocalize();
    }

    public void RemoveOnLocalizeEvent(ILocalize localize) => Localize -= localize.OnLocalize;

    public void InvokeOnLocalize() => Localize.Raise();

    internal static string LanguagePath(LanguageDefinition language) => "Verbanix/language_" + language.languageCode;

    private static string Bracketed(string key) => $"[{key}]";

    /// <summary>Logs a missing text only once, even if the text is requested in every frame.</summary>
    private static string ReportMissing(string key)
    {
        if (key.Length > 0 && _missing.Add(key)) Log.Error($"There is no text \"{key}\".");
        return Bracketed(key);
    }

    private bool HasKey(string key) => indexLanguage?.KeyExist(key) ?? false;

    private string FindText(string key, bool onlyFallback, ref bool fallbackText)
    {
        var keyIndex = indexLanguage!.IndexOf(key);
        var selected = selectedLanguageObject?.GetText(keyIndex);
        if (selected != null && !onlyFallback) return selected;
        var fallback = fallbackLanguageObject?.GetText(keyIndex);
        if (selected == null)
        {
            Log.Warning(
                $"Could not find key {key} for current language {selectedLanguage}. Falling back to {fallbackLanguage} with {fallback}");
        }
        if (fallback == null) return ReportMissing(key);
        fallbackText = true;
        return fallback;
    }

    private void ChooseFirst()
    {
        languagesCodes.Clear();
        for (var i = 0; i < (indexLanguage?.Language.Count ?? 0); i++)
        {
            foreach (var code in indexLanguage!.Language[i].languageCode.Split(',')) languagesCodes[code] = i;
        }
        if (Preferences.Has("currentLanguage"))
        {
            Preferences.Set(LanguageKey, ConvertOldLanguage(Preferences.GetText("currentLanguage")));
            Preferences.Delete("currentLanguage");
            Preferences.Delete("SAVED_LANGUAGE");
        }
        var wanted = languagesCodes.TryGetValue(Preferences.GetText(LanguageKey), out var saved) ? saved
            : LanguageDetect.FindBest(languagesCodes.Keys) is { } best ? languagesCodes[best] : fallbackLanguage;
        SelectedLanguage = IsLanguageSupported(wanted) ? wanted : fallbackLanguage;
        if (indexLanguage != null && selectedLanguageObject == null) LoadTables(selectedLanguage);
    }

    private void Apply(int value)
    {
        if (indexLanguage == null)
        {
            Log.Warning("Verbanix is not configurated.");
            return;
        }
        if (!IsLanguageSupported(value) || value < 0 || value >= indexLanguage.Language.Count)
        {
            Log.Warning(value.ToString(CultureInfo.InvariantCulture) + " is not a supported language.");
            return;
        }
        Save(value); // saved even if it is the current language, because the system's language may be another one at the next start
        if (value == selectedLanguage) return;
        selectedLanguage = value;
        LoadTables(value);
        InvokeOnLocalize();
    }

    private void Save(int language)
    {
        var code = indexLanguage!.Language[language].languageCode.Split(',')[0];
        if (code.Contains("LANGUAGE_CODE", StringComparison.Ordinal))
        {
            Log.Error("LANGUAGE_CODE is missing from localization sheet (WARNING)");
        }
        else if (Preferences.GetText(LanguageKey) != code)
        {
            Preferences.Set(LanguageKey, code);
            Preferences.FlushInBackground();
        }
    }

    private void LoadTables(int language)
    {
        var definition = indexLanguage!.Language[language];
        selectedLanguageObject = language == fallbackLanguage
            ? fallbackLanguageObject
            : Resources.Load<LanguageObject>(LanguagePath(definition));
        CurrentSdfFont = Resources.Load<FontAsset>(FontPath.OfFont(definition.fontSdf));
        CurrentFontMaterial = Resources.Load<FontMaterialPack>(FontPath.OfMaterials(definition.fontSdf));
        CurrentFont = Resources.Load<FontAsset>(FontPath.OfFont(definition.fontTTF));
    }
}
