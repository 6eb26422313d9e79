namespace Fernhallow;

/// <summary>
/// The question whether ads may be personalised. It is asked once, in countries where the law demands it. The player can change the answer
/// in the settings.
/// </summary>
public static class AdConsent
{
    internal const string FormPath = "Start/Consent";

    /// <summary>Preference in which ad services look up the providers that may personalise ads. Each provider has a number.</summary>
    internal const string ProvidersKey = "IABTCF_AddtlConsent";

    private const string Key = "AdConsent";
    private const int Agreed = 1;
    private const int Refused = 2;

    /// <summary>Whether the player has answered the question, with yes or no.</summary>
    public static bool IsObtained => Preferences.GetInt(Key) != 0;

    public static void Answer(bool agrees)
    {
        Preferences.Set(Key, agrees ? Agreed : Refused);
        Preferences.Set(ProvidersKey, agrees ? "2~2878~dv." : "2~~dv.");
        CCPA.RaiseAnswered();
    }

    /// <summary>Shows the form if it is needed, and waits for the answer.</summary>
    public static IEnumerator<Wait> Ask(SceneObject under)
    {
        if (!Region.IsEurope || IsObtained) yield break;
        var form = Show(under);
        while (form is { ActiveInScene: true }) yield return Wait.Frame;
    }

    public static void ShowPrivacyOptions() => Show(null);

    private static SceneObject? Show(SceneObject? under) => Resources.Load<Template>(FormPath)?.Instantiate(under);
}
