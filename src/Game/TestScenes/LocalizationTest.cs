/*
 * Composes one localized label and a set of buttons that change its language or its material. The
 * language buttons go through the shared Localization instance, while the material buttons act on
 * the label held by the component.
 */
namespace Fernhallow;

/// <summary>Test page that shows a text in every language and in every style of the font.</summary>
public sealed class LocalizationTest : Component
{
    private static readonly string[] _languages = ["ru", "ja", "es", "en", "zh-Hans", "zh-Hant", "de", "fr", "ms", "pt", "ko"];

    public required LocalizeZeltTextUI Text { get; init; }

    internal static SceneObject Compose()
    {
        var shown = Ui.Text(Ui.Key("Placing_Hint"), RectLayout.Row(1, 90), 30, align: TextAlign.Left);
        // The component must hold the very label shown above, or the material buttons would change
        // something else.
        var test = new LocalizationTest { Text = shown.Get<LocalizeZeltTextUI>()! };
        return Ui.Container(nameof(LocalizationTest), RectLayout.Fill(), shown,
            DevUi.OperationButtons(RectLayout.Fill(top: 110), [
                .. _languages.Select(static code => (code, (Action)(() => Localization.Instance.SelectLanguage(code)))),
                ("GetCurrentLanguage", GetCurrentLanguage),
                .. Enumerable.Range(0, 3).Select(i => ($"ChangeMaterialIndex {i}", (Action)(() => test.ChangeMaterialIndex(i)))),
            ])).With(test);
    }

    /// <summary>Empty method for experiments.</summary>
    public static void GetCurrentLanguage() { }

    public void ChangeMaterialIndex(int index)
    {
        Text.MaterialId = index;
        // Called after the assignment, so that localization runs with the new index.
        Text.OnLocalize();
    }
}
