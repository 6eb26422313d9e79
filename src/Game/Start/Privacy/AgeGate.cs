using System.Globalization;

namespace Fernhallow;

/// <summary>The question for the player's age, with a slider.</summary>
public sealed class AgeGate : Component
{
    internal const int Oldest = 65;
    private const int LanguageWithTerms = 5; // Spanish, by its place in content/texts/_languages.csv

    private int ageInt;

    public required Label ageTxt { get; init; }
    public required Slider ageSlider { get; init; }
    public required SceneObject okButton { get; init; }

    /// <summary>The terms of service, which one language has to show here.</summary>
    public required SceneObject tos { get; init; }

    /// <summary>Follows the slider.</summary>
    public void SetAgeText()
    {
        ageInt = (int)ageSlider.Value;
        ageTxt.Text = ageInt == Oldest ? "65+" : ageInt <= 0 ? "- -" : ageInt.ToString(CultureInfo.InvariantCulture);
        okButton.Active = ageInt != 0;
    }

    public void SetAge()
    {
        var stored = Math.Clamp(ageInt, 1, Oldest);
        CCPA.SetAge(stored);
        ZVAnalyticsAdapter.SendEvent("AgeGate_Set", "age", stored);
    }

    /// <summary>Again whenever the question comes: the language may have changed.</summary>
    internal void ShowTerms() => tos.Active = Localization.Instance.SelectedLanguage == LanguageWithTerms;

    protected override void OnStarted()
    {
        ShowTerms();
        ageSlider.Changed += _ => SetAgeText();
        SetAgeText();
    }
}
