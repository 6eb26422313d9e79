namespace Fernhallow;

/// <summary>Flags for the parts of an actor that a <see cref="CharacterVisualConfigurationData"/> changes.</summary>
[Flags]
public enum BodyConfigMask
{
    Hair = 1,
    Skin = 2,
    Cloth = 4,
    SkinMovable = 8,
    HairColor = 16,

    /// <summary>Replaces a whole sprite. This flag has no effect together with other flags.</summary>
    Sprite = 32,
    SkinSprite = 64,
    HairWithoutColor = 128,
    LayeredCloth = 256,
    ClothLayeredPositionOnly = 512,
    ClothLayeredSpriteOnly = 1024,
    ClothLayeredSortingOnly = 2048,
    ClothHat = 4096,
    Naked = 8192,
    Item = 16384,
    FaceDeco = 32768,
    FaceDecoColor = 65536,
}
