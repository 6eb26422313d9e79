/*
 * Offers one hair colour as a choice, set through SetData, and passes presses on as
 * OnHairColorSelected.
 */
namespace Fernhallow;

public sealed class AvatarHairColorButton : ChoiceButton<AvatarHairColorButton>
{
    public event Action<AvatarHairColorButton>? OnHairColorSelected { add => Pressed += value; remove => Pressed -= value; }

    public required Image _ColorImage { get; init; }

    public AvatarHairColorData HairColor { get; private set; } = null!; // set by SetData

    public void SetData(AvatarHairColorData color)
    {
        HairColor = color;
        _ColorImage.Tint = color.hairColor;
        // Clears an outline left from earlier use, so the button starts unselected.
        EnableOutline(false);
    }

    public void SelectHairColor() => Press();
}
