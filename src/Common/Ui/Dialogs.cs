namespace Fernhallow;

/// <summary>Questions and messages of the program itself, brought by the owl. They lie over all else and go with their answer.</summary>
public static class Dialogs
{
    private const int Order = 950;

    /// <param name="answered">May be null: the message only goes, also with the back key.</param>
    public static void ShowMessage(UiText title, UiText text, UiText button, Action? answered = null) =>
        Show(title, text, null, (button, answered, ButtonStyle.Primary));

    /// <summary>The back key gives the answer after which nothing happens. Where both do something, one has to be chosen.</summary>
    /// <param name="second">The inviting one: whoever presses it without reading must lose nothing.</param>
    /// <param name="refused">What the back key does when "no" has to be told to somebody.</param>
    public static void Ask(UiText title, UiText text, (UiText Words, Action? Chosen) first, (UiText Words, Action? Chosen) second,
        Action? refused = null) =>
        Show(title, text, refused, (first.Words, first.Chosen, ButtonStyle.Secondary), (second.Words, second.Chosen, ButtonStyle.Primary));

    private static void Show(
        UiText title, UiText text, Action? refused, params ReadOnlySpan<(UiText Words, Action? Chosen, ButtonStyle Look)> answers)
    {
        var canvas = new SceneObject("Dialog") { Components = { new Canvas { Order = Order } } };
        var canBeLeft = refused != null;
        var buttons = new List<SceneObject>();
        foreach (var (words, chosen, look) in answers)
        {
            buttons.Add(Ui.TextButton(words, () => Answer(chosen), RectLayout.Center(answers.Length > 1 ? 330 : 260, 96), look));
            canBeLeft |= chosen == null;
        }
        canvas.Components.Add(new BackKeyHandler { Pressed = canBeLeft ? () => Answer(refused) : null });
        var height = answers.Length > 1 ? 560 : 440;
        canvas.Children.Add(Ui.Window(title, 1180, height, canBeLeft ? () => Answer(refused) : null,
            Ui.View(RectLayout.At(0, 0.5f, 300, height - 124, 44, -12), Ui.Meadow(
                Ui.Image("figure-owl", RectLayout.At(0.5f, 0, 208, 260, 4, 18)),
                Ui.Image("tool-letter", RectLayout.At(0.5f, 0, 66, 66, -44, 66)))),
            Ui.Text(text, RectLayout.Fill(390, 76, 76, 160), 28),
            Ui.Row(RectLayout.Row(0, 100, 48, 364, 50), 30, buttons)));
        Scenes.Add(canvas).KeepAcrossScenes();

        void Answer(Action? chosen)
        {
            canvas.Destroy();
            chosen?.Invoke();
        }
    }
}
