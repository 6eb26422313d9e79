namespace Fernhallow.Narrative;

/// <summary>Where words, name and the sign to go on stand, depending on the side from which somebody speaks.</summary>
public sealed record DialogSides(
    SceneObject Words, RectLayout WordsRight, RectLayout WordsLeft,
    SceneObject Ribbon, RectLayout RibbonRight, RectLayout RibbonLeft, SceneObject Next)
{
    internal void Show(bool speakerIsRight)
    {
        Words.Rect = speakerIsRight ? WordsLeft : WordsRight;
        Ribbon.Rect = speakerIsRight ? RibbonLeft : RibbonRight;
        Next.Transform.Scale = speakerIsRight ? Vector2.Zero : Vector2.One; // the player stands where it would be
    }
}
