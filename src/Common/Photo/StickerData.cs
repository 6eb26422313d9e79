namespace Fernhallow;

/// <summary>A sticker for photos, and the settings of its holographic effect.</summary>
public sealed class StickerData : DataAsset
{
    [Holds("text")]
    public string stickerName { get; init; } = "";
    [Holds("text")]
    public string stickerID { get; init; } = "";
    public Sprite? stickerSprite { get; init; }
    public bool isHolographic { get; init; }

    /// <summary>The colours of the holographic effect.</summary>
    public Sprite? rainbowTexture { get; init; }

    /// <summary>The parts of the sticker that shimmer. With <see cref="invertPattern"/>, all other parts shimmer instead.</summary>
    public Sprite? patternTexture { get; init; }
    public bool invertPattern { get; init; }

    /// <summary>The light that moves across the sticker.</summary>
    public Sprite? scrollTexture { get; init; }
}
