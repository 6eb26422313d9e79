/*
 * Offers one fixed skin tone as a choice and passes presses on as OnSkinColorSelected.
 */
namespace Fernhallow;

public sealed class AvatarSkinToneButton : ChoiceButton<AvatarSkinToneButton>
{
    public event Action<AvatarSkinToneButton>? OnSkinColorSelected { add => Pressed += value; remove => Pressed -= value; }

    public required AvatarSkinColorData SkinColor { get; init; }
    public required Image _ColorImage { get; init; }

    public void SelectSkinColor() => Press();

    protected override void OnCreated()
    {
        // The base method connects the click to Press.
        base.OnCreated();
        _ColorImage.Tint = SkinColor.skinTone;
    }
}
