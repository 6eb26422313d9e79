namespace Fernhallow;

/// <summary>How a newcomer looks, and which looks everybody has from the start.</summary>
public sealed class AvatarDefaultLook : DataAsset
{
    public required AvatarHairStyleData DefaultHairStyle { get; init; }
    public required AvatarHairColorData DefaultHairColor { get; init; }
    public required AvatarSkinColorData DefaultSkinColor { get; init; }
    public IReadOnlyList<AvatarHairColorData> DefaultHairColorsInInventory { get; init; } = [];
    public IReadOnlyList<AvatarHairStyleData> DefaultHairStylesInInventory { get; init; } = [];
}
