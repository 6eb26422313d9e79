namespace Fernhallow;

/// <summary>A board with one line that says what to do.</summary>
public sealed class DialoguesTutorial : Component
{
    /// <summary>Of its canvas: above what flies over the screen, below talks.</summary>
    internal const int Order = 390;

    private const float Width = 1010;
    private const float Margin = 55;
    private const float Height = 78;
    private const float HeightOfTwoLines = 126;
    private const float HeightOfGoods = 122;
    private const float HeightOfPurse = 90;
    private const float EndOfPurse = 562;

    /// <summary>Above the ribbon of a window in a low screen.</summary>
    private const float SpaceAboveTitle = 105;

    public required Group canvasGroup { get; init; }
    public required Label textDialogue { get; init; }
    public float timeToFade { get; init; } = 0.5f;

    internal static SceneObject Compose()
    {
        var words = Ui.Text("", RectLayout.Fill(Margin, 10, Margin, 14), 30, FontWeight.ExtraBold);
        var group = new Group();
        var board = Ui.Panel(RectLayout.At(0.5f, 1, Width, Height), words).Named("Hint");
        return board.With(group, new DialoguesTutorial { canvasGroup = group, textDialogue = words.Label(), timeToFade = 0.2f });
    }

    /// <summary>Room in which also the lower edge keeps clear of what waits to be sold.</summary>
    internal static SceneObject AboveGoods(SceneObject board) =>
        Ui.Container("Above the goods", RectLayout.Fill(bottom: HeightOfGoods), board);

    /// <param name="below">At the lower edge, over the village. In a window things to choose from lie there.</param>
    /// <param name="arguments">Fills the places of the text, if it has any.</param>
    public void SetDialogueTutorial(string keyDialogue, bool below = false, params object[] arguments)
    {
        textDialogue.Text = Localization.GetFormat(keyDialogue, arguments);
        var line = textDialogue.PreferredSize.X;
        var size = line > Width - 2 * Margin ? new Vector2(Width, HeightOfTwoLines) : new Vector2(MathF.Min(line + 130, Width), Height);
        Owner.Rect = below ? RectLayout.At(0.5f, 0, size.X, size.Y, 0, 40) : AtTop(size);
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
        if (canvasGroup.Opacity > 0 && Owner.Rect.AnchorMin.Y == 1) Owner.Rect = AtTop(Owner.Rect.Size);
    }

    /// <summary>Between the edge and a window's title, in line with it unless the purse on the left would be hidden. In a high screen it
    /// hangs below the purse.</summary>
    private RectLayout AtTop(Vector2 size)
    {
        if (Owner.GetAbove<Canvas>() is not { } canvas) return RectLayout.At(0.5f, 1, size.X, size.Y);
        var screen = canvas.Owner.Transform.Size;
        var lower = Math.Clamp((screen.Y - canvas.ReferenceSize.Y) / 2, 0, HeightOfPurse);
        var aside = lower < HeightOfPurse ? Math.Max(0, EndOfPurse - (screen.X - size.X) / 2) : 0;
        return RectLayout.At(0.5f, 1, size.X, size.Y, aside, -Math.Max(0, (SpaceAboveTitle - size.Y) / 2) - lower);
    }

    private void Fade(float opacity)
    {
        Tweens.Kill(canvasGroup);
        canvasGroup.FadeTo(opacity, timeToFade).With(Ease.Linear);
    }
}
