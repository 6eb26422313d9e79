/*
 * Buttons for the hair tab, each holding the look it offers. The tab takes one from the pool,
 * fills it with SetData and subscribes; a press then hands over the button itself, and the
 * subscriber reads the look from it. The named events only forward to the base class's Pressed.
 */
namespace Fernhallow.Wardrobe;

public sealed class AvatarHairColorButton : ChoiceButton<AvatarHairColorButton>
{
    public event Action<AvatarHairColorButton>? OnHairColorSelected { add => Pressed += value; remove => Pressed -= value; }

    public required Image _ColorImage { get; init; }

    public AvatarHairColorData HairColor { get; private set; } = null!; // set by SetData

    public void SetData(AvatarHairColorData color)
    {
        HairColor = color;
        _ColorImage.Tint = color.hairColor;
        // A button from the pool may still have the outline of its last use; the tab marks the
        // right one afterwards.
        EnableOutline(false);
    }

    public void SelectHairColor() => Press();
}

public sealed class AvatarHairStyleButton : ChoiceButton<AvatarHairStyleButton>
{
    public event Action<AvatarHairStyleButton>? OnHairStyleSelected { add => Pressed += value; remove => Pressed -= value; }

    public required Image _StyleImage { get; init; }

    public AvatarHairStyleData HairStyle { get; private set; } = null!; // set by SetData

    public void SetData(AvatarHairStyleData style)
    {
        HairStyle = style;
        // Icon is null when no picture has the style's name.
        _StyleImage.Picture = style.Icon;
        EnableOutline(false);
    }

    public void SelectHairStyle() => Press();
}
