namespace Fernhallow.Wardrobe;

public sealed class AvatarSkinToneButton : ChoiceButton
{
    public event Action<AvatarSkinToneButton>? OnSkinColorSelected;

    public required AvatarSkinColorData _SkinColor { get; init; }
    public required Image _ColorImage { get; init; }

    public AvatarSkinColorData SkinColor => _SkinColor;

    public void SelectSkinColor() => OnSkinColorSelected.Raise(this);

    protected override void OnCreated()
    {
        _ColorImage.Tint = _SkinColor.skinTone;
        Require<Button>().Clicked += SelectSkinColor;
    }
}

public sealed class AvatarEyesShapeButton : ChoiceButton
{
    public event Action<AvatarEyesShapeButton>? OnEyeShapeSelected;

    public required StoreClotheItemData _EyeShape { get; init; }
    public required Image _EyeImage { get; init; }

    public StoreClotheItemData EyesShape => _EyeShape;

    public void SelectEyeShape() => OnEyeShapeSelected.Raise(this);

    protected override void OnCreated()
    {
        _EyeImage.Picture = _EyeShape.Icon;
        Require<Button>().Clicked += SelectEyeShape;
    }
}

/// <summary>Puts one look on the player's profile.</summary>
public sealed class AvatarLookButton : Component
{
    public required AvatarLookData avatarLookData { get; init; }

    public void OnClick() => PlayerProfileManager.Instance.ChangeAvatarLook(avatarLookData);

    protected override void OnStarted() => Require<Button>().Clicked += OnClick;
}
