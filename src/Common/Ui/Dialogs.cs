namespace Fernhallow;

/// <summary>
/// Shows questions and messages above everything else, with a picture of an owl. They close when the player has answered.
/// </summary>
public static class Dialogs
{
    private const int Order = 950;

    /// <param name="answered">Called when the player presses the button. If it is null, the player can also close the message with the back
    /// key.</param>
    public static void ShowMessage(UiText title, UiText text, UiText button, Action? answered = null) =>
        Show(title, text, null, (button, answered, ButtonStyle.Primary));

    /// <summary>
    /// Asks a question with two answers. The back key closes the question if one of the answers has no callback, or if
    /// <paramref name="refused"/> is set. Otherwise, the player has to press a button.
    /// </summary>
    /// <param name="second">The highlighted answer. It should do no harm, because some players press it without reading the
    /// question.</param>
    /// <param name="refused">Called when the player presses the back key. Null if the caller needn't know about it.</param>
    public static void Ask(UiText title, UiText text, (UiText Words, Action? Chosen) first, (UiText Words, Action? Chosen) second,
        Action? refused = null) =>
        Show(title, text, refused, (first.Words, first.Chosen, ButtonStyle.Secondary), (second.Words, second.Chosen, ButtonStyle.Primary));

    /// <summary>Picture of the owl with a letter, for the left side of a window.</summary>
    internal static SceneObject ComposeOwl(float height) => Ui.View(RectLayout.At(0, 0.5f, 300, height, 44, -12), Ui.Meadow(
        Ui.Image("figure-owl", RectLayout.At(0.5f, 0, 208, 260, 4, 18)),
        Ui.Image("tool-letter", RectLayout.At(0.5f, 0, 66, 66, -44, 66))));

    private static void Show(
        UiText title, UiText text, Action? refused, params ReadOnlySpan<(UiText Words, Action? Chosen, ButtonStyle Look)> answers)
    {
        var canvas = Ui.Canvas("Dialog", Order);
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
            ComposeOwl(height - 124),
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
