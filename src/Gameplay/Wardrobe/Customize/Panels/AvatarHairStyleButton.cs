/*
 * Offers one hairstyle as a choice, set through SetData, and passes presses on as
 * OnHairStyleSelected.
 */
namespace Fernhallow;

public sealed class AvatarHairStyleButton : ChoiceButton<AvatarHairStyleButton>
{
    public event Action<AvatarHairStyleButton>? OnHairStyleSelected { add => Pressed += value; remove => Pressed -= value; }

    public required Image _StyleImage { get; init; }

    internal HairPortrait? Portrait { get; init; }

    public AvatarHairStyleData HairStyle { get; private set; } = null!; // set by SetData

    public void SetData(AvatarHairStyleData style)
    {
        HairStyle = style;
        _StyleImage.Sprite = style.Icon;
        // Without a portrait, the icon alone shows the style; with one, both get the new style.
        Portrait?.Show(style);
        EnableOutline(false);
    }

    public void SelectHairStyle() => Press();
}
