using SkiaSharp;

namespace Fernhallow.Engine;

/// <summary>Draws the effects of <see cref="SpriteParameters"/> on top of a sprite, only where the sprite is opaque.</summary>
internal static class SpriteEffectPainter
{
    /// <summary>Width of the wave, as a fraction of the distance that it moves.</summary>
    private const float WaveWidth = 0.32f;

    private const float Brightness = 0.62f;

    /// <summary>Strength of the colours in the shimmer. With a larger value, green light would turn a red heart brown.</summary>
    private const float RainbowStrength = 0.28f;

    /// <summary>Fills all opaque pixels with white.</summary>
    private static readonly SKPaint _flash = new() { ColorFilter = SKColorFilter.CreateBlendMode(SKColors.White, SKBlendMode.SrcIn) };

    private static readonly SKColor[] _rainbow =
    [
        new(0xFF, 0x8F, 0xA8), new(0xFF, 0xD9, 0x7A),
        new(0xA6, 0xF0, 0xA0), new(0x8F, 0xD4, 0xFF), new(0xD3, 0xA6, 0xFF), new(0xFF, 0x8F, 0xA8),
    ];

    /// <param name="toPixels">Converts from the pixels of the drawing relative to its pivot, with y upwards.</param>
    internal static void Draw(Painter painter, Sprite sprite, in Matrix3x2 toPixels, SpriteParameters parameters, float opacity)
    {
        if (!parameters.HasVisibleEffect || opacity <= 0) return;
        sprite = painter.ExtractSprite(sprite) ?? sprite;
        if (sprite.Page?.Image is not { } page) return;
        var ink = sprite.Trimmed;
        var area = new SKRect(0, 0, ink.Width, ink.Height);
        var canvas = painter.OpenCanvas(toPixels, new Vector2(ink.Min.X, ink.Max.Y));
        if (parameters[SpriteParameters.Flash] is > 0 and var flash)
        {
            _flash.Color = SKColors.White.WithAlpha(Color.ToByte(flash * opacity));
            canvas.DrawImage(page, sprite.Page.ToImageRegion(sprite.Region), area, VertexBatch.Sampling, _flash);
        }
        if (parameters[SpriteParameters.Rainbow] > 0
            || parameters[SpriteParameters.Wave] is > 0 and < 1) Run(canvas, page, sprite, area, parameters, opacity);
        painter.CloseCanvas();
    }

    private static void Run(SKCanvas canvas, SKImage page, Sprite sprite, SKRect area, SpriteParameters parameters, float opacity)
    {
        var scale = 1 / sprite.BakeScale;
        var place = SKMatrix.CreateScale(scale, scale).PreConcat(SKMatrix.CreateTranslation(-sprite.Region.Left, -sprite.Region.Top))
            .PreConcat(sprite.Page!.Scale);
        using var shape = page.ToShader(SKShaderTileMode.Clamp, SKShaderTileMode.Clamp, VertexBatch.Sampling, place);
        var wave = parameters[SpriteParameters.Wave];
        // All groups of a drawing have the same size. The wave is calculated for this size, so it moves across all of them together.
        var (from, to) = (new SKPoint(-sprite.TrimOffset.X, sprite.Size.Y - sprite.TrimOffset.Y),
            new SKPoint(sprite.Size.X - sprite.TrimOffset.X, -sprite.TrimOffset.Y));
        if (parameters[SpriteParameters.Rainbow] is > 0 and var rainbow)
        {
            var run = to - from;
            var shift = SKMatrix.CreateTranslation(run.X * wave, run.Y * wave);
            var colors = Tiles(SpriteParameters.RainbowSprite, shift)
                ?? SKShader.CreateLinearGradient(from, to, _rainbow, null, SKShaderTileMode.Repeat, shift);
            colors = Through(colors, Tiles(SpriteParameters.PatternSprite, SKMatrix.Identity),
                parameters[SpriteParameters.InvertPattern] > 0);
            // The light is multiplied with the drawing. If it were added, the drawing would look milky.
            colors = Through(colors, Tiles(SpriteParameters.ScrollSprite, shift), isInverted: false);
            Lay(colors, SKBlendMode.Multiply, Color.ToByte(rainbow * RainbowStrength * opacity));
        }
        if (wave is > 0 and < 1)
        {
            var middle = wave * (1 + WaveWidth) - WaveWidth / 2;
            var light = SKColors.White.WithAlpha(Color.ToByte(Brightness * opacity));
            var (start, end) = (Along(middle - WaveWidth / 2), Along(middle + WaveWidth / 2));
            var band = SKShader.CreateLinearGradient(
                start, end, [SKColors.White.WithAlpha(0), light, SKColors.White.WithAlpha(0)], null, SKShaderTileMode.Clamp);
            Lay(band, SKBlendMode.SrcOver);
        }

        SKPoint Along(float progress) => new(from.X + (to.X - from.X) * progress, from.Y + (to.Y - from.Y) * progress);

        SKShader? Tiles(string name, SKMatrix shift)
        {
            if (parameters.SpriteOf(name) is not { TileImage: { } tile } drawn) return null;
            var size = SKMatrix.CreateScale(drawn.TrimmedSize.X / tile.Width, drawn.TrimmedSize.Y / tile.Height);
            return tile.ToShader(SKShaderTileMode.Repeat, SKShaderTileMode.Repeat, VertexBatch.Sampling, shift.PreConcat(size));
        }

        void Lay(SKShader light, SKBlendMode mode, byte strength = byte.MaxValue)
        {
            using var shader = SKShader.CreateCompose(shape, light, SKBlendMode.SrcIn);
            using var paint = new SKPaint { Shader = shader, Color = SKColors.White.WithAlpha(strength), BlendMode = mode };
            canvas.DrawRect(area, paint);
            light.Dispose();
        }
    }

    /// <summary>
    /// Limits light to the opaque part of a stencil, or to its transparent part. Without a stencil, the light doesn't change.
    /// </summary>
    private static SKShader Through(SKShader light, SKShader? stencil, bool isInverted)
    {
        if (stencil == null) return light;
        using (light)
        using (stencil) return SKShader.CreateCompose(stencil, light, isInverted ? SKBlendMode.SrcOut : SKBlendMode.SrcIn);
    }
}
