/*
 * Buttons for looks that are fixed on construction. Those for skin and eyes paint their look once
 * in OnCreated, and a press hands the button to the subscribers of its event. AvatarLookButton has
 * neither outline nor event and gives its look straight to PlayerProfileManager.
 */
namespace Fernhallow.Wardrobe;

public sealed class AvatarSkinToneButton : ChoiceButton<AvatarSkinToneButton>
{
    public event Action<AvatarSkinToneButton>? OnSkinColorSelected { add => Pressed += value; remove => Pressed -= value; }

    public required AvatarSkinColorData SkinColor { get; init; }
    public required Image _ColorImage { get; init; }

    public void SelectSkinColor() => Press();

    protected override void OnCreated()
    {
        base.OnCreated();
        _ColorImage.Tint = SkinColor.skinTone;
    }
}

public sealed class AvatarEyesShapeButton : ChoiceButton<AvatarEyesShapeButton>
{
    public event Action<AvatarEyesShapeButton>? OnEyeShapeSelected { add => Pressed += value; remove => Pressed -= value; }

    public required StoreClotheItemData EyesShape { get; init; }
    public required Image _EyeImage { get; init; }

    public void SelectEyeShape() => Press();

    protected override void OnCreated()
    {
        base.OnCreated();
        _EyeImage.Picture = EyesShape.Icon;
    }
}

/// <summary>Puts one look on the player's profile.</summary>
public sealed class AvatarLookButton : Component
{
    public required AvatarLookData avatarLookData { get; init; }

    /// <summary>
    /// The manager takes only skin and hair colours; for another type it logs an error and changes
    /// nothing. The choice is not saved until SavePlayerprofile is called.
    /// </summary>
    public void OnClick() => PlayerProfileManager.Instance.ChangeAvatarLook(avatarLookData);

    protected override void OnStarted() => Require<Button>().Clicked += OnClick;
}
