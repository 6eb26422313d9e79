namespace Fernhallow;

/// <summary>Questions and messages of the program itself. They lie over everything else and go with their answer.</summary>
public static class Dialogs
{
    private const int Order = 950;

    /// <param name="answered">May be null: the message only goes.</param>
    public static void Tell(Words title, Words text, Words button, Action? answered = null) =>
        Show(title, text, (button, answered, UiLook.Primary));

    /// <param name="second">The inviting one: whoever presses it without reading must lose nothing.</param>
    public static void Ask(Words title, Words text, (Words Words, Action? Chosen) first, (Words Words, Action? Chosen) second) =>
        Show(title, text, (first.Words, first.Chosen, UiLook.Secondary), (second.Words, second.Chosen, UiLook.Primary));

    private static void Show(Words title, Words text, params ReadOnlySpan<(Words Words, Action? Chosen, UiLook Look)> answers)
    {
        var canvas = new SceneObject("Dialog") { Components = { new Canvas { Order = Order }, new TakesBack() } };
        var buttons = new List<SceneObject>();
        foreach (var (words, chosen, look) in answers)
        {
            buttons.Add(Ui.TextButton(words, () =>
            {
                canvas.Destroy();
                chosen?.Invoke();
            }, RectLayout.Center(answers.Length > 1 ? 330 : 260, 96), look));
        }
        var window = Ui.Window(title, 980, answers.Length > 1 ? 620 : 440, null,
            Ui.Text(text, RectLayout.Fill(80, 96, 80, 170), 28),
            Ui.Row(RectLayout.Row(0, 100, 54, 60, 60), 30, buttons));
        if (title.Text.Length == 0) window.Part("Panel").Children.Add(Ui.Messenger());
        canvas.Children.Add(window);
        Scenes.Add(canvas).KeepAcrossScenes();
    }
}
