namespace Fernhallow;

/// <summary>A text in one language.</summary>
/// <param name="lang">Code of the language, as the text tables use it, such as "es".</param>
public sealed record LocalizationData(string lang, string textValue);

public sealed record ReplaceString(string before, string after);

/// <summary>Shows a text on the loading screen, in the system's language. The texts are set in code, so no text table is needed.</summary>
public sealed class LocalizationString : Component
{
    private const string NamePath = "BasicPackage/GameNameData";
    private const string NameToken = "{GameName}";

    /// <summary>The text in several languages. The first entry is used for all languages that have no entry.</summary>
    public List<LocalizationData> mydata { get; init; } = [];

    public List<ReplaceString> replaceStrings { get; init; } = [];

    /// <summary>The label that shows the text. If it is null, the label of this object is used.</summary>
    public Label? myText { get; set; }

    protected override void OnCreated()
    {
        var system = LanguageDetect.GetISODetected();
        var own = mydata.Skip(1).FirstOrDefault(d => d.lang == system)?.textValue;
        var text = string.IsNullOrEmpty(own) ? mydata.FirstOrDefault()?.textValue ?? "" : own;
        if (text.Contains(NameToken)) text = FillName(text);
        foreach (var (before, after) in replaceStrings) text = text.Replace(before, after);
        (myText ?? Require<Label>()).Text = text;
    }

    private static string FillName(string text)
    {
        if (Resources.Load<BasicSetupData>(NamePath) is { } data) return text.Replace(NameToken, data.gameName);
        Log.Warning(
            "GameNameData not found in Resources/BasicPackage. "
            + "Please create one using the Vantorel/BasicPackage/Create Game Name Data menu");
        return text;
    }
}
