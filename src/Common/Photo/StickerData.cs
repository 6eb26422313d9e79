namespace Fernhallow;

/// <summary>A sticker, and how it shimmers.</summary>
public sealed class StickerData : DataAsset
{
    [Holds("text")]
    public string stickerName { get; init; } = "";
    [Holds("text")]
    public string stickerID { get; init; } = "";
    public Sprite? stickerSprite { get; init; }
    public bool isHolographic { get; init; }

    /// <summary>The colours in which it shimmers.</summary>
    public Sprite? rainbowTexture { get; init; }

    /// <summary>What shimmers, or with <see cref="invertPattern"/> what doesn't.</summary>
    public Sprite? patternTexture { get; init; }
    public bool invertPattern { get; init; }

    /// <summary>The light that runs over it.</summary>
    public Sprite? scrollTexture { get; init; }
}
