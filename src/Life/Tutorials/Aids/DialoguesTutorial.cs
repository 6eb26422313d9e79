namespace Fernhallow;

/// <summary>A board with one line that says what to do.</summary>
public sealed class DialoguesTutorial : Component
{
    /// <summary>Of its canvas: above what flies over the screen, below talks.</summary>
    internal const int Order = 390;

    private const float Width = 1010;
    private const float Height = 78;
    private const float HeightOfTwoLines = 126;
    private const float HeightOfGoods = 122;
    private const float HeightOfPurse = 90;

    public required Group canvasGroup { get; init; }
    public required Label textDialogue { get; init; }
    public float timeToFade { get; init; } = 0.5f;

    internal static SceneObject Compose()
    {
        var words = Ui.Text("", RectLayout.Fill(55, 10, 55, 14), 30, FontWeight.ExtraBold);
        var group = new Group();
        var board = Ui.Panel(AtTop(new Vector2(Width, Height)), words).Named("Hint");
        return board.With(group, new DialoguesTutorial { canvasGroup = group, textDialogue = words.Label(), timeToFade = 0.2f });
    }

    /// <summary>Room in which also the lower edge keeps clear of what waits to be sold.</summary>
    internal static SceneObject AboveGoods(SceneObject board) => Ui.Area("Above the goods", RectLayout.Fill(bottom: HeightOfGoods), board);

    /// <param name="below">At the lower edge, over the village. In a window things to choose from lie there.</param>
    /// <param name="about">Fills the places of the text, if it has any.</param>
    public void SetDialogueTutorial(string keyDialogue, bool below = false, params object[] about)
    {
        textDialogue.Text = Localization.GetFormat(keyDialogue, about);
        var width = textDialogue.PreferredSize.X + 130;
        var size = width > Width ? new Vector2(Width, HeightOfTwoLines) : new Vector2(width, Height);
        Owner.Rect = below ? RectLayout.At(0.5f, 0, size.X, size.Y, 0, 40) : AtTop(size, Spare);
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
        if (textDialogue.Text.Length == 0) DeactivateUIDialogue();
    }

    /// <summary>The screen may change its shape meanwhile.</summary>
    protected override void OnFrame()
    {
        if (canvasGroup.Opacity > 0 && Owner.Rect.AnchorMin.Y == 1) Owner.Rect = AtTop(Owner.Rect.Size, Spare);
    }

    /// <summary>How much more room a high screen has above a window.</summary>
    private float Spare => Owner.GetAbove<Canvas>() is { } canvas ? (canvas.Owner.Transform.Size.Y - canvas.ReferenceSize.Y) / 2 : 0;

    /// <summary>It keeps clear of the purse on the left, and of a window's title: in a low screen it leans against the edge, in a high one
    /// it hangs below the purse.</summary>
    private static RectLayout AtTop(Vector2 size, float spare = 0) =>
        RectLayout.At(0.5f, 1, size.X, size.Y, 46, 2 - Math.Clamp(spare, 0, HeightOfPurse));

    private void Fade(float opacity)
    {
        Tweens.Kill(canvasGroup);
        canvasGroup.FadeTo(opacity, timeToFade).With(Ease.Linear);
    }
}
