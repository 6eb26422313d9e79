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
    private const float HeightOfScreen = 1080;

    public required Group canvasGroup { get; init; }
    public required Label textDialogue { get; init; }
    public float timeToFade { get; init; } = 0.5f;

    private float Floor { get; init; }

    /// <param name="aboveGoods">Also at the lower edge it keeps clear of what waits to be sold.</param>
    internal static SceneObject Compose(bool aboveGoods = false)
    {
        var words = Ui.Text("", RectLayout.Fill(55, 10, 55, 14), 30, FontWeight.ExtraBold);
        var group = new Group();
        var board = Ui.Panel(AtTop(new Vector2(Width, Height)), words).Named("Hint");
        return board.With(group, new DialoguesTutorial
        {
            canvasGroup = group, textDialogue = words.Label(), timeToFade = 0.2f, Floor = aboveGoods ? HeightOfGoods : 0,
        });
    }

    /// <param name="below">At the lower edge, over the village. In a window things to choose from lie there.</param>
    /// <param name="about">Fills the places of the text, if it has any.</param>
    public void SetDialogueTutorial(string keyDialogue, bool below = false, params object[] about)
    {
        textDialogue.Text = Localization.GetFormat(keyDialogue, about);
        var width = textDialogue.PreferredSize.X + 130;
        var size = width > Width ? new Vector2(Width, HeightOfTwoLines) : new Vector2(width, Height);
        Owner.Rect = below ? RectLayout.At(0.5f, 0, size.X, size.Y, 0, Floor + 40) : AtTop(size);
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

    /// <summary>It keeps clear of the purse on the left, and of a window's title: where a low screen ends, also in a high one.</summary>
    private static RectLayout AtTop(Vector2 size) => RectLayout.Center(size.X, size.Y, 46, HeightOfScreen / 2 + 2 - size.Y / 2);

    private void Fade(float opacity)
    {
        Tweens.Kill(canvasGroup);
        canvasGroup.FadeTo(opacity, timeToFade).With(Ease.Linear);
    }
}
