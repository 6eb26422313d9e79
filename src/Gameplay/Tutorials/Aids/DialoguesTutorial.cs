namespace Fernhallow;

/// <summary>Panel with a short text that tells the player what to do.</summary>
public sealed class DialoguesTutorial : Component
{
    /// <summary>Sorting order of the panel's canvas: above effects that fly over the screen, below dialogues.</summary>
    internal const int Order = 390;

    private const float Width = 1010;
    private const float Margin = 55;
    private const float Height = 78;
    private const float HeightOfTwoLines = 126;
    private const float HeightOfGoods = 122;
    private const float HeightOfPurse = 90;
    private const float EndOfPurse = 562;

    /// <summary>Free space between the upper edge of a low screen and the title ribbon of a window.</summary>
    private const float SpaceAboveTitle = 105;

    public required Group canvasGroup { get; init; }
    public required Label textDialogue { get; init; }
    public float timeToFade { get; init; } = 0.5f;

    internal static SceneObject Compose()
    {
        var textObject = Ui.Text("", RectLayout.Fill(Margin, 10, Margin, 14), 30, FontWeight.ExtraBold);
        var group = new Group();
        var board = Ui.Panel(RectLayout.At(0.5f, 1, Width, Height), textObject).Named("Hint");
        return board.With(group, new DialoguesTutorial { canvasGroup = group, textDialogue = textObject.Label(), timeToFade = 0.2f });
    }

    /// <summary>Places the panel in an area that ends above the row of goods at the lower edge of the screen.</summary>
    internal static SceneObject AboveGoods(SceneObject board) =>
        Ui.Container("Above the goods", RectLayout.Fill(bottom: HeightOfGoods), board);

    /// <summary>Shows the panel with a text.</summary>
    /// <param name="below">Whether the panel is at the lower edge of the screen. Windows use the upper edge, because they have their
    /// choices at the lower one.</param>
    /// <param name="arguments">Values for the placeholders of the text.</param>
    public void SetDialogueTutorial(string keyDialogue, bool below = false, params object[] arguments)
    {
        textDialogue.Text = Localization.GetFormat(keyDialogue, arguments);
        var line = textDialogue.PreferredSize.X;
        var size = line > Width - 2 * Margin ? new Vector2(Width, HeightOfTwoLines) : new Vector2(MathF.Min(line + 130, Width), Height);
        Owner.Rect = below ? RectLayout.At(0.5f, 0, size.X, size.Y, 0, 40) : AtTop(size);
        ShowUIDialogue();
    }

    public void ShowUIDialogue() => Fade(1);

    /// <summary>Clears the text at once and then fades out the panel.</summary>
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

    /// <summary>Updates the position, because the window's size may change while the panel is visible.</summary>
    protected override void OnFrame()
    {
        if (canvasGroup.Opacity > 0 && Owner.Rect.AnchorMin.Y == 1) Owner.Rect = AtTop(Owner.Rect.Size);
    }

    /// <summary>
    /// Returns the panel's position at the upper edge of the screen, above the title of a window. The player's coins are in the upper left
    /// corner. On a low screen the panel moves to the right of the coins, and on a high screen it is below them.
    /// </summary>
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
