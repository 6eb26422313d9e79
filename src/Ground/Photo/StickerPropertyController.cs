/*
 * Puts a sticker's drawing on its sprites and sets the effects of the one on materialObject, which
 * OnFrame then keeps moving. This happens once at the start; whoever sets another stickerData
 * later has to call ApplyStickerData again.
 */
namespace Fernhallow;

/// <summary>Dresses sprites with a sticker. A holographic one shimmers in all colours.</summary>
public sealed class StickerPropertyController : Component
{
    /// <summary>How long a wave of light takes.</summary>
    private const float WaveSeconds = 2.4f;

    private Effects? _shine;

    public StickerData? stickerData { get; set; }
    public IReadOnlyList<SpriteRenderer> spriteRenderers { get; init; } = [];
    public SceneObject? materialObject { get; init; }

    public void ApplyStickerData()
    {
        if (stickerData is not { } sticker) return;
        foreach (var sprite in spriteRenderers) sprite.Picture = sticker.stickerSprite;
        if (materialObject?.Get<SpriteRenderer>() is not { } shown) return;
        // These are the sprite's own effects, so what OnFrame writes into _shine shows on it
        // directly.
        _shine = shown.Effects ??= [];
        _shine[Effects.Rainbow] = sticker.isHolographic ? 1 : 0;
        _shine[Effects.InvertPattern] = sticker.invertPattern ? 1 : 0;
        _shine.SetPicture(Effects.RainbowPicture, sticker.rainbowTexture);
        _shine.SetPicture(Effects.PatternPicture, sticker.patternTexture);
        _shine.SetPicture(Effects.ScrollPicture, sticker.scrollTexture);
    }

    protected override void OnStarted() => ApplyStickerData();

    protected override void OnFrame()
    {
        // Runs from 0 up to 1 and starts over: at 6 seconds, 6 / 2.4 = 2.5 gives 0.5.
        if (_shine?[Effects.Rainbow] > 0) _shine[Effects.Wave] = (float)(Time.Seconds / WaveSeconds % 1);
    }
}
