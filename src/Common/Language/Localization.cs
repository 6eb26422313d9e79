using System.Globalization;

namespace Fernhallow;

/// <summary>Every text that the player reads, in the chosen language: <c>Localization.Get("Store_Title")</c>.</summary>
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

    /// <summary>Every registered text refreshes itself.</summary>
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

    /// <summary>Languages on offer; empty for all.</summary>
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

    /// <summary>Number of the chosen language. Setting it saves the choice and refreshes all texts.</summary>
    public int SelectedLanguage { get => selectedLanguage; set => Apply(value); }

    public int SelectedLanguageIndex => supportedLanguages.Count > 0 ? supportedLanguages.IndexOf(selectedLanguage) : selectedLanguage;

    public LanguageDirection SelectedLanguageDirection => GetLanguageDirection(selectedLanguage);

    public List<string> EnglishLanguageNames => indexLanguage?.EnglishLanguageNames(supportedLanguages) ?? [];

    public List<string> LocalizedLanguageNames => indexLanguage?.LocalizedLanguageNames(supportedLanguages) ?? [];

    public List<string> LanguageCodes => indexLanguage?.LanguageCodes(supportedLanguages) ?? [];

    public string EnglishLanguageName => Get("LANGUAGE_EN");

    public string LocalizedLanguageName => Get("MENU_LANGUAGE_THIS");

    /// <summary>The text of a key, with its tokens filled in; the key in brackets, and an error in the log, when there is
    /// none.</summary>
    public static string Get(string key, params IReadOnlyList<string> variables) => Get(key, false, variables);

    public static string Get(string key, bool onlyFalback, params IReadOnlyList<string> variables)
    {
        var fallbackText = false;
        return Get(key, ref fallbackText, onlyFalback, variables);
    }

    /// <param name="fallbackText">Tells whether the text is that of the fallback language.</param>
    public static string Get(string key, ref bool fallbackText, bool onlyFalback, params IReadOnlyList<string> variables)
    {
        fallbackText = false;
        if (!HasInstance) return Bracketed(key);
        if (!_instance!.KnowsKey(key)) return ReportMissing(key);
        return SubstituteVariables(_instance.FindText(key, onlyFalback, ref fallbackText), false, variables);
    }

    public static string GetFormat(string key, params object[] arguments)
    {
        var fallbackText = false;
        return GetFormat(key, ref fallbackText, arguments);
    }

    /// <summary>The words for one thing or for several, which stand as "coin|coins" under the key; "{0}" is the amount.</summary>
    public static string GetPlural(string key, string amount)
    {
        var words = Get(key).Split('|');
        return (amount == "1" ? words[0] : words[^1]).Replace("{0}", amount, StringComparison.Ordinal);
    }

    /// <summary>The text of a key with "{0}", "{1}" … filled in.</summary>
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
            // A stray brace in one translation must not stop a whole screen.
            Log.Warning($"The text of {key} is no format: {text}");
            return text;
        }
    }

    /// <summary>Whether a text is what stands under the key, in any of the languages.</summary>
    public static bool IsTextOf(string key, string text) => HasInstance && _instance!.indexLanguage is { } index
        && index.Language.Exists(l => Resources.Load<LanguageObject>(LanguagePath(l))?.GetText(index.IndexOf(key)) == text);

    public static bool KeyExist(string key) => HasInstance && _instance!.KnowsKey(key);

    /// <summary>What stands beside the text in the column <paramref name="command"/>, if anything.</summary>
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
        TextTokens.Fill(input, key => HasInstance && _instance!.KnowsKey(key)
            ? customLang?.GetText(_instance.indexLanguage!.IndexOf(key)) ?? "" : null, variables);

    /// <summary>Gives words without spaces places where a line may break.</summary>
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

    /// <summary>An unknown code changes nothing.</summary>
    public void SelectLanguage(string code)
    {
        if (!languagesCodes.TryGetValue(code, out var index)) return;
        SelectLanguage(index);
        OnLanguageChanged.Raise();
    }

    public int GetLanguageIndex(string code) => languagesCodes.GetValueOrDefault(code, fallbackLanguage);

    public int SetStringAsSystemLanguage(string code) => GetLanguageIndex(code);

    /// <summary>Registers a text once, and refreshes it at once. A component's registration ends with it.</summary>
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

    /// <summary>Told once, however often it is shown.</summary>
    private static string ReportMissing(string key)
    {
        if (key.Length > 0 && _missing.Add(key)) Log.Error($"There is no text \"{key}\".");
        return Bracketed(key);
    }

    private bool KnowsKey(string key) => indexLanguage?.KeyExist(key) ?? false;

    private string FindText(string key, bool onlyFallback, ref bool fallbackText)
    {
        var place = indexLanguage!.IndexOf(key);
        var selected = selectedLanguageObject?.GetText(place);
        if (selected != null && !onlyFallback) return selected;
        var fallback = fallbackLanguageObject?.GetText(place);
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
            : languagesCodes.GetValueOrDefault(LanguageDetect.GetISODetected(), fallbackLanguage);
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
        Save(value); // also when it is spoken already: the system may speak another one tomorrow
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
