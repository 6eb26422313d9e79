/*
 * Builds the language window from the localization index, with a button and a hidden check mark
 * for each language name, and hands both to LanguagesUI together with the codes.
 */
namespace Fernhallow.Presentation;

/// <summary>A button for each language, in its own words.</summary>
internal static class LanguagesWindow
{
    internal static SceneObject Compose()
    {
        var index = Localization.Instance;
        var buttons = index.LocalizedLanguageNames.Select(Button).ToArray();
        var marks = buttons.Select(static b => Ui.Picture("icon-check", RectLayout.At(1, 0.5f, 54, 54, -18, 6)).Hidden()).ToArray();
        foreach (var (button, mark) in buttons.Zip(marks)) button.Children.Add(mark);
        // Buttons and marks follow the order of LocalizedLanguageNames, the codes that of
        // LanguageCodes. An entry such as "pt,pt-BR" gives "pt".
        var window = new LanguagesUI
        {
            languageButtons = [.. buttons.Select(static b => b.Part<ButtonOptimizedAnim>())],
            languageCodes = [.. index.LanguageCodes.Select(static codes => codes.Split(',')[0])], // a language may go by several
            _selectedColor = Color.White,
            SelectedMarks = marks,
        };
        // A button's 92 and the gap of 20 make 112 for each language: four give 160 + 448 = 608.
        var height = 160 + buttons.Length * 112;
        return Ui.Hold(window, WindowIDs.LANGUAGES_WINDOW_ID, Ui.Window(Ui.Key("Settings_Language"), 560, height, Ui.GoBack,
            Ui.Column(RectLayout.Fill(60, 112, 60, 40), 20, buttons)));
    }

    private static SceneObject Button(string name) =>
        Ui.TextButton(name, null, RectLayout.Center(340, 92), UiLook.Secondary).With(new ButtonOptimizedAnim());
}
