/*
 * Copies the sticker's sprite to the renderers and its effect settings to the parameters of
 * materialObject when the component starts. After stickerData is replaced, ApplyStickerData has to
 * be called again. OnFrame only moves the wave.
 */
namespace Fernhallow;

/// <summary>Applies a <see cref="StickerData"/> to sprites, and animates the holographic effect.</summary>
public sealed class StickerPropertyController : Component
{
    /// <summary>Seconds that a wave of light needs to cross the sticker.</summary>
    private const float WaveSeconds = 2.4f;

    private SpriteParameters? _parameters;

    public StickerData? stickerData { get; set; }
    public IReadOnlyList<SpriteRenderer> spriteRenderers { get; init; } = [];
    public SceneObject? materialObject { get; init; }

    public void ApplyStickerData()
    {
        if (stickerData is not { } sticker) return;
        foreach (var sprite in spriteRenderers) sprite.Sprite = sticker.stickerSprite;
        if (materialObject?.Get<SpriteRenderer>() is not { } shown) return;
        _parameters = shown.Parameters ??= [];
        _parameters[SpriteParameters.Rainbow] = sticker.isHolographic ? 1 : 0;
        _parameters[SpriteParameters.InvertPattern] = sticker.invertPattern ? 1 : 0;
        _parameters.SetSprite(SpriteParameters.RainbowSprite, sticker.rainbowTexture);
        _parameters.SetSprite(SpriteParameters.PatternSprite, sticker.patternTexture);
        _parameters.SetSprite(SpriteParameters.ScrollSprite, sticker.scrollTexture);
    }

    protected override void OnStarted() => ApplyStickerData();

    protected override void OnFrame()
    {
        // The remainder gives the position of the wave from 0 up to 1: at 6 seconds, 6 / 2.4 is
        // 2.5, so the wave is at 0.5. Without parameters the comparison with null is false, and
        // nothing is written.
        if (_parameters?[SpriteParameters.Rainbow] > 0) _parameters[SpriteParameters.Wave] = (float)(Time.Seconds / WaveSeconds % 1);
    }
}
