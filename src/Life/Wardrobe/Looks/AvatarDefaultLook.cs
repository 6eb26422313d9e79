namespace Fernhallow;

/// <summary>How a newcomer looks, and which looks everybody has from the start: those that cost nothing.</summary>
public sealed class AvatarDefaultLook(IReadOnlyList<AvatarHairStyleData> styles, IReadOnlyList<AvatarHairColorData> colors,
    IReadOnlyList<AvatarSkinColorData> skins) : DataAsset
{
    public AvatarHairStyleData DefaultHairStyle => styles[0];
    public AvatarHairColorData DefaultHairColor => colors[0];
    public AvatarSkinColorData DefaultSkinColor => skins[0];
    public IReadOnlyList<AvatarHairColorData> DefaultHairColorsInInventory => field ??= [.. colors.Where(static c => c.Price == 0)];
    public IReadOnlyList<AvatarHairStyleData> DefaultHairStylesInInventory => field ??= [.. styles.Where(static s => s.Price == 0)];
}
