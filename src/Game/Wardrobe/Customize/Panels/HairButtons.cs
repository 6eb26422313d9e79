namespace Fernhallow.Wardrobe;

public sealed class AvatarHairColorButton : ChoiceButton
{
    private AvatarHairColorData? _HairColor;

    public event Action<AvatarHairColorButton>? OnHairColorSelected;

    public required Image _ColorImage { get; init; }

    public AvatarHairColorData HairColor => _HairColor!;

    public void SetData(AvatarHairColorData color)
    {
        _HairColor = color;
        _ColorImage.Tint = color.hairColor;
        EnableOutline(false);
    }

    public void SelectHairColor() => OnHairColorSelected.Raise(this);

    protected override void OnCreated() => Require<Button>().Clicked += SelectHairColor;
}

public sealed class AvatarHairStyleButton : ChoiceButton
{
    private AvatarHairStyleData? _HairStyle;

    public event Action<AvatarHairStyleButton>? OnHairStyleSelected;

    public required Image _StyleImage { get; init; }

    public AvatarHairStyleData HairStyle => _HairStyle!;

    public void SetData(AvatarHairStyleData style)
    {
        _HairStyle = style;
        _StyleImage.Picture = style.Icon;
        EnableOutline(false);
    }

    public void SelectHairStyle() => OnHairStyleSelected.Raise(this);

    protected override void OnCreated() => Require<Button>().Clicked += SelectHairStyle;
}
