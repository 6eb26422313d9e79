namespace Fernhallow;

/// <summary>Looks of a new player's figure, and looks that every player owns from the start.</summary>
public sealed class AvatarDefaultLook : DataAsset
{
    public required AvatarHairStyleData DefaultHairStyle { get; init; }
    public required AvatarHairColorData DefaultHairColor { get; init; }
    public required AvatarSkinColorData DefaultSkinColor { get; init; }
    public IReadOnlyList<AvatarHairColorData> DefaultHairColorsInInventory { get; init; } = [];
    public IReadOnlyList<AvatarHairStyleData> DefaultHairStylesInInventory { get; init; } = [];
}
