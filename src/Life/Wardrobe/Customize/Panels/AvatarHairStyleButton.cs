/*
 * Offers one hair style as a button that shows its icon. SetData has to come before HairStyle is
 * read, which is null until then.
 */
namespace Fernhallow;

public sealed class AvatarHairStyleButton : ChoiceButton<AvatarHairStyleButton>
{
    public event Action<AvatarHairStyleButton>? OnHairStyleSelected { add => Pressed += value; remove => Pressed -= value; }

    public required Image _StyleImage { get; init; }

    public AvatarHairStyleData HairStyle { get; private set; } = null!; // set by SetData

    public void SetData(AvatarHairStyleData style)
    {
        HairStyle = style;
        _StyleImage.Picture = style.Icon;
        // A button that is filled again starts without its outline.
        EnableOutline(false);
    }

    public void SelectHairStyle() => Press();
}
