namespace Fernhallow;

/// <summary>Where words, name and the sign to go on stand, depending on the side from which somebody speaks.</summary>
public sealed record DialogSides(
    SceneObject Words, RectLayout WordsRight, RectLayout WordsLeft,
    SceneObject Ribbon, RectLayout RibbonRight, RectLayout RibbonLeft,
    SceneObject Next, RectLayout NextRight, RectLayout NextLeft)
{
    internal void Show(bool speakerIsRight)
    {
        Words.Rect = speakerIsRight ? WordsLeft : WordsRight;
        Ribbon.Rect = speakerIsRight ? RibbonLeft : RibbonRight;
        Next.Rect = speakerIsRight ? NextLeft : NextRight;
    }
}
