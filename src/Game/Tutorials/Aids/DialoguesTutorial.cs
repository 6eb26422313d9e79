/*
 * Fades a board with a line of text in and out. SetDialogueTutorial sets the text, fits the board
 * to it and starts the fade; HideUIDialogue fades it out, and DeactivateUIDialogue makes it vanish
 * at once. Both ways of changing the opacity first kill the running tween of the group, which
 * would otherwise go on changing it.
 */
namespace Fernhallow.Tutorials;

/// <summary>A board with one line that says what to do.</summary>
public sealed class DialoguesTutorial : Component
{
    public required Group canvasGroup { get; init; }
    public required Label textDialogue { get; init; }
    public float timeToFade { get; init; } = 0.5f;

    internal static SceneObject Compose()
    {
        var words = Ui.Text("", RectLayout.Fill(40, 16, 40, 20), 30, FontWeight.ExtraBold);
        var group = new Group();
        var board = Ui.Panel(RectLayout.At(0.5f, 1, 980, 104, 46, -26), words).Named("Hint"); // keeps clear of the purse on the left
        return board.With(group, new DialoguesTutorial { canvasGroup = group, textDialogue = words.Label() });
    }

    public void SetDialogueTutorial(string keyDialogue)
    {
        textDialogue.Text = Localization.Get(keyDialogue);
        // The text must be set before this, since its width counts: 500 gives a board of 590,
        // while 900 would give 990 and is cut to 980.
        Owner.Rect = Owner.Rect with { Size = new Vector2(MathF.Min(980, textDialogue.PreferredSize.X + 90), 104) };
        ShowUIDialogue();
    }

    public void ShowUIDialogue() => Fade(1);

    /// <summary>The words go at once, the board after them.</summary>
    public void HideUIDialogue()
    {
        textDialogue.Text = "";
        Fade(0);
    }

    public void DeactivateUIDialogue()
    {
        Tweens.Kill(canvasGroup);
        (canvasGroup.Opacity, textDialogue.Text) = (0, "");
    }

    protected override void OnStarted()
    {
        // A line that was set before the start stays; only a board without words is hidden.
        if (textDialogue.Text.Length == 0) DeactivateUIDialogue();
    }

    private void Fade(float opacity)
    {
        Tweens.Kill(canvasGroup);
        canvasGroup.FadeTo(opacity, timeToFade).With(Ease.Linear);
    }
}
