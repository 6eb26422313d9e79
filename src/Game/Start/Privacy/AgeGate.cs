using System.Globalization;

namespace Fernhallow;

/// <summary>Asks for the player's age with a slider.</summary>
public sealed class AgeGate : Component
{
    internal const int Oldest = 65;
    private const int LanguageWithTerms = 5; // index of Spanish in content/texts/_languages.csv

    private int ageInt;

    public required Label ageTxt { get; init; }
    public required Slider ageSlider { get; init; }
    public required SceneObject okButton { get; init; }

    /// <summary>Terms of service. They are shown below the question only in Spanish.</summary>
    public required SceneObject tos { get; init; }

    /// <summary>Shows the age of the slider. The OK button is hidden while the slider is at 0.</summary>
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

    /// <summary>Shows or hides the terms of service. Called each time the question opens, because the language may have changed.</summary>
    internal void ShowTerms() => tos.Active = Localization.Instance.SelectedLanguage == LanguageWithTerms;

    protected override void OnStarted()
    {
        ShowTerms();
        ageSlider.Changed += _ => SetAgeText();
        SetAgeText();
    }
}
