namespace Fernhallow;

/// <summary>Composes <see cref="LanguagesUI"/>. Each button shows the name of its language in that language.</summary>
internal static class LanguagesWindow
{
    /// <summary>Number of languages that the window can show without scrolling.</summary>
    private const int VisibleLanguages = 6;

    internal static SceneObject Compose()
    {
        var index = Localization.Instance;
        var buttons = index.LocalizedLanguageNames.Select(Button).ToArray();
        var marks = buttons.Select(static b => Ui.Image("icon-check", RectLayout.At(1, 0.5f, 54, 54, -18, 6)).Hidden()).ToArray();
        foreach (var (button, mark) in buttons.Zip(marks)) button.Children.Add(mark);
        var window = new LanguagesUI
        {
            languageButtons = [.. buttons.Select(static b => b.Part<ButtonOptimizedAnim>())],
            // the first code, if a language has several
            languageCodes = [.. index.LanguageCodes.Select(static codes => codes.Split(',')[0])],
            _selectedColor = Color.White,
            SelectedMarks = marks,
        };
        var height = MathF.Max(430, 160 + Math.Min(buttons.Length, VisibleLanguages) * 112);
        var list = buttons.Length <= VisibleLanguages
            ? Ui.Column(RectLayout.Fill(490, 112, 60, 60), 20, buttons)
            : Ui.List(RectLayout.Fill(490, 84, 60, 44), default, new Vector2(20), new Margins(0, 20, 0, 20), buttons);
        return Ui.WindowCanvas(window, WindowIDs.LANGUAGES_WINDOW_ID, Ui.Window(Ui.Key("Settings_Language"), 920, height, Ui.GoBack,
            Ui.View(RectLayout.At(0, 0.5f, 400, 316, 44, -10), Ui.Meadow(Speaker("figure-frog", "A", -92), Speaker("figure-cat", "Ñ", 92))),
            list));
    }

    /// <summary>A neighbour with a letter of an alphabet in a speech bubble.</summary>
    private static SceneObject Speaker(string neighbour, string letter, float x) =>
        Ui.Container(neighbour, RectLayout.At(0.5f, 0, 180, 316, x),
        Ui.Image(neighbour, RectLayout.At(0.5f, 0, 168, 210, 0, 4)),
        Ui.Image("icon-bubble", RectLayout.At(0.5f, 0, 92, 92, 0, 208)),
        Ui.Text(letter, RectLayout.At(0.5f, 0, 92, 60, 0, 232), 38, FontWeight.ExtraBold));

    private static SceneObject Button(string name) =>
        Ui.TextButton(name, null, RectLayout.Center(340, 92), ButtonStyle.Secondary).With(new ButtonOptimizedAnim());
}
