/*
 * Holds one sticker's name, ID and picture with the textures and flags of its holographic look;
 * everything is set at creation and fixed from then on.
 */
namespace Fernhallow.Presentation;

/// <summary>A sticker, and how it shimmers.</summary>
public sealed class StickerData : DataAsset
{
    public string stickerName { get; init; } = "";
    public string stickerID { get; init; } = "";
    public Picture? stickerSprite { get; init; }
    public bool isHolographic { get; init; }
    public Picture? rainbowTexture { get; init; }
    public Picture? patternTexture { get; init; }
    public bool invertPattern { get; init; }
    public Picture? scrollTexture { get; init; }
}
