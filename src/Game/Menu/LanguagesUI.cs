/*
 * Lets the player pick a language and marks the chosen one. Buttons, codes and marks are parallel
 * lists: position i must mean the same language in each, and also in Localization's
 * SelectedLanguageIndex, which sets the first mark.
 */
using System.Globalization;

namespace Fernhallow;

/// <summary>Window in which the player chooses the game's language.</summary>
public sealed class LanguagesUI : MenuWindow
{
    public IReadOnlyList<ButtonOptimizedAnim> languageButtons { get; init; } = [];
    public IReadOnlyList<string> languageCodes { get; init; } = [];
    /// <summary>
    /// LanguagesWindow sets this to white, the same as the unselected colour, so there only the
    /// check marks tell the languages apart.
    /// </summary>
    public Color _selectedColor { get; set; } = new(0.5f, 0.5f, 0.5f);
    public Color _unselectedColor { get; set; } = Color.White;

    /// <summary>One check mark for each button. Only the mark of the selected language is visible.</summary>
    public IReadOnlyList<SceneObject> SelectedMarks { get; init; } = [];

    public void OnLanguageButtonClicked(int i)
    {
        HandleSelectedButton(i);
        SetLanguage(i);
    }

    public void SetLanguage(int language)
    {
        if (language >= 0 && language < languageCodes.Count) Localization.Instance.SelectLanguage(languageCodes[language]);
        else Log.Error("Language index out of range: " + language.ToString(CultureInfo.InvariantCulture));
    }

    /// <summary>
    /// An index that matches no button, such as -1, leaves all of them unselected and hides every
    /// mark.
    /// </summary>
    public void HandleSelectedButton(int i)
    {
        foreach (var (at, button) in languageButtons.Index()) button.Owner.Get<Image>()!.Tint = at == i ? _selectedColor : _unselectedColor;
        foreach (var (at, mark) in SelectedMarks.Index()) mark.Active = at == i;
    }

    protected override void OnStarted()
    {
        // Each pass of the loop has its own "at", so each handler keeps the index of its button.
        foreach (var (at, button) in languageButtons.Index()) button.Button.Clicked += () => OnLanguageButtonClicked(at);
        HandleSelectedButton(Localization.Instance.SelectedLanguageIndex);
    }
}
