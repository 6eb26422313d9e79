namespace Fernhallow;

/// <summary>
/// Positions of the text, the speaker's name and the <see cref="ContinueIndicator"/>. There is one set for a speaker on the right, and one
/// for a speaker on the left.
/// </summary>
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
