using SkiaSharp;

namespace Fernhallow.Engine;

/// <summary>Lays the light of <see cref="Effects"/> over a picture, and only where the picture has ink.</summary>
internal static class Glaze
{
    /// <summary>Width of the wave, as a part of its way.</summary>
    private const float Band = 0.32f;

    private const float Brightness = 0.62f;

    /// <summary>Stronger, and green light would turn a red heart brown.</summary>
    private const float RainbowStrength = 0.28f;

    /// <summary>White wherever there is ink.</summary>
    private static readonly SKPaint _flash = new() { ColorFilter = SKColorFilter.CreateBlendMode(SKColors.White, SKBlendMode.SrcIn) };

    private static readonly SKColor[] _rainbow =
    [
        new(0xFF, 0x8F, 0xA8), new(0xFF, 0xD9, 0x7A),
        new(0xA6, 0xF0, 0xA0), new(0x8F, 0xD4, 0xFF), new(0xD3, 0xA6, 0xFF), new(0xFF, 0x8F, 0xA8),
    ];

    /// <param name="toPixels">From the drawing around its pivot, y upwards.</param>
    internal static void Draw(Painter painter, Picture picture, in Matrix3x2 toPixels, Effects effects, float opacity)
    {
        if (!effects.Show || opacity <= 0) return;
        picture = painter.Cut(picture) ?? picture;
        if (picture.Page?.Image is not { } page) return;
        var ink = picture.Trimmed;
        var area = new SKRect(0, 0, ink.Width, ink.Height);
        var canvas = painter.Open(toPixels, new Vector2(ink.Min.X, ink.Max.Y));
        if (effects[Effects.Flash] is > 0 and var flash)
        {
            _flash.Color = SKColors.White.WithAlpha(Color.Byte(flash * opacity));
            canvas.DrawImage(page, picture.Page.InImage(picture.Region), area, VertexBatch.Sampling, _flash);
        }
        if (effects[Effects.Rainbow] > 0 || effects[Effects.Wave] is > 0 and < 1) Run(canvas, page, picture, area, effects, opacity);
        painter.Close();
    }

    private static void Run(SKCanvas canvas, SKImage page, Picture picture, SKRect area, Effects effects, float opacity)
    {
        var scale = 1 / picture.BakeScale;
        var place = SKMatrix.CreateScale(scale, scale).PreConcat(SKMatrix.CreateTranslation(-picture.Region.Left, -picture.Region.Top))
            .PreConcat(picture.Page!.Scale);
        using var shape = page.ToShader(SKShaderTileMode.Clamp, SKShaderTileMode.Clamp, VertexBatch.Sampling, place);
        var wave = effects[Effects.Wave];
        // The parts of a drawing share one canvas: measured on that, the wave runs over all of them as one.
        var (from, to) = (new SKPoint(-picture.TrimOffset.X, picture.Size.Y - picture.TrimOffset.Y),
            new SKPoint(picture.Size.X - picture.TrimOffset.X, -picture.TrimOffset.Y));
        if (effects[Effects.Rainbow] is > 0 and var rainbow)
        {
            var run = to - from;
            var shift = SKMatrix.CreateTranslation(run.X * wave, run.Y * wave);
            var colors = Tiles(Effects.RainbowPicture, shift)
                ?? SKShader.CreateLinearGradient(from, to, _rainbow, null, SKShaderTileMode.Repeat, shift);
            colors = Through(colors, Tiles(Effects.PatternPicture, SKMatrix.Identity), effects[Effects.InvertPattern] > 0);
            // Multiplied, as pale light laid over a drawing would make it milky.
            colors = Through(colors, Tiles(Effects.ScrollPicture, shift), isInverted: false);
            Lay(colors, SKBlendMode.Multiply, Color.Byte(rainbow * RainbowStrength * opacity));
        }
        if (wave is > 0 and < 1)
        {
            var middle = wave * (1 + Band) - Band / 2;
            var light = SKColors.White.WithAlpha(Color.Byte(Brightness * opacity));
            var (start, end) = (Along(middle - Band / 2), Along(middle + Band / 2));
            var band = SKShader.CreateLinearGradient(
                start, end, [SKColors.White.WithAlpha(0), light, SKColors.White.WithAlpha(0)], null, SKShaderTileMode.Clamp);
            Lay(band, SKBlendMode.SrcOver);
        }

        SKPoint Along(float way) => new(from.X + (to.X - from.X) * way, from.Y + (to.Y - from.Y) * way);

        SKShader? Tiles(string name, SKMatrix shift)
        {
            if (effects.PictureOf(name) is not { Tile: { } tile } drawn) return null;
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

    /// <summary>Light that falls through a stencil, or only beside it. Without one it stays as it is.</summary>
    private static SKShader Through(SKShader light, SKShader? stencil, bool isInverted)
    {
        if (stencil == null) return light;
        using (light)
        using (stencil) return SKShader.CreateCompose(stencil, light, isInverted ? SKBlendMode.SrcOut : SKBlendMode.SrcIn);
    }
}
