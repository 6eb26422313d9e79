namespace Fernhallow.Wardrobe;

/// <summary>Says for a moment who wears a piece of which no copy is left. Both windows with clothes have one.</summary>
public sealed class WornWords : Component
{
    private const float SecondsToRead = 4;

    private double _end;

    internal static SceneObject Compose(RectLayout rect) => Ui.Plate(rect).With(new WornWords());

    /// <summary>The answer to a tap on something that can't be put on.</summary>
    internal static void Answer(SceneObject piece, StoreClotheItemData item)
    {
        piece.ShakeHead(7);
        if (CharCustomizeController.FindWearer(item) is { } wearer)
            piece.GetAbove<MenuWindow>()?.Owner.GetBelow<WornWords>(inactive: true).FirstOrDefault()?.Say(wearer);
    }

    protected override void OnFrame()
    {
        if (Time.RealSeconds > _end) Owner.Active = false;
    }

    private void Say(string wearer)
    {
        Owner.Label().Text = Localization.GetFormat("Wardrobe_Worn", wearer);
        _end = Time.RealSeconds + SecondsToRead;
        Owner.Active = true;
    }
}
