/*
 * Compares what PixelBrush writes into pixel memory with what SkiaSharp draws for the same image,
 * place, clip and colour. Two equal opaque grounds are drawn on, one by each side, and
 * AssertSimilar then walks over the whole surface, so pixels changed outside the image or the clip
 * fail as well. The threading test compares Painter with itself instead: drawing in parallel must
 * give the same bytes as drawing on one thread.
 */
using System.Runtime.InteropServices;
using SkiaSharp;

namespace Fernhallow.Engine.Tests;

public sealed class PixelBrushTests
{
    private const int Side = 61;

    /// <summary>
    /// The second clip is 29 pixels wide and 13 high. It cuts the image at (20, 30) on its right
    /// and lower sides and hides the one at (-5, -7), which ends at row 10.
    /// </summary>
    private static readonly SKRectI[] _clips = [new(0, 0, Side, Side), new(11, 25, 40, 38)];

    [Fact]
    public void An_image_on_whole_pixels_looks_as_if_drawn_by_the_drawing_library()
    {
        Assert.SkipUnless(PixelBrush.IsSupported, "This processor leaves it to the library.");
        using var picture = CreateImage();
        using var pixels = picture.PeekPixels();
        using var image = SKImage.FromBitmap(picture);
        // The image measures 24 by 18, so these places are inside, across the upper left corner,
        // the lower right corner and the right edge, and outside.
        foreach (var (x, y) in ((int, int)[])[(20, 30), (-5, -7), (50, 55), (44, 3), (100, 0)])
        {
            foreach (var clip in _clips)
            {
                using var actual = CreateBackground();
                using var expected = CreateBackground();
                PixelBrush.Draw(PixelBrush.PixelBuffer.Of(pixels)!.Value, Peek(actual), x, y, clip);
                using (var canvas = new SKCanvas(expected))
                {
                    canvas.ClipRect(clip);
                    canvas.DrawImage(image, x, y, SKSamplingOptions.Default);
                }
                AssertSimilar(expected, actual, tolerance: 1, $"{x}, {y}");
            }
        }
    }

    [Fact]
    public void A_tint_gives_the_same_colours_as_the_drawing_library()
    {
        using var actual = CreateBackground();
        using var expected = CreateBackground();
        foreach (var ground in (SKBitmap[])[actual, expected])
        {
            using var blots = SKImage.FromBitmap(CreateImage());
            using var canvas = new SKCanvas(ground);
            canvas.DrawImage(blots, 20, 30, SKSamplingOptions.Default);
            // Modulate multiplies each channel: the red of the ground, 0x9C or 156, becomes 156 *
            // 0x40 / 255, about 39. The other copy is left for Tint.
            if (ground == expected) canvas.DrawColor(0xFF4080C0, SKBlendMode.Modulate);
        }
        PixelBrush.Tint(MemoryMarshal.Cast<byte, uint>(actual.GetPixelSpan()), 0xFF4080C0);
        AssertSimilar(expected, actual, tolerance: 1, "once");
    }

    /// <summary>
    /// Draws at places inside the surface, across its edges and outside, with and without a clip. No other pixels may change.
    /// </summary>
    [Theory]
    [InlineData(0, 1, "#FFFFFFFF")]
    [InlineData(2, 0.9f, "#FFFFFFFF")]
    [InlineData(-37, 1.4f, "#FFFFFF90")]
    [InlineData(90, 0.7f, "#80C0FFFF")]
    [InlineData(171, 1.1f, "#FF408060")]
    public void A_rotated_and_scaled_image_looks_as_if_drawn_by_the_drawing_library(float angle, float scale, string color)
    {
        Assert.SkipUnless(PixelBrush.IsSupported, "This processor leaves it to the library.");
        var tint = Color.Hex(color);
        using var picture = CreateImage();
        using var pixels = picture.PeekPixels();
        // The library gets the tint in two parts, its alpha through the paint and its colour
        // through the filter. The filter colour is opaque, otherwise the opacity would be applied
        // twice.
        using var paint = new SKPaint { Color = SKColors.White.WithAlpha(Color.ToByte(tint.A)) };
        using var filter = SKColorFilter.CreateBlendMode((tint with { A = 1 }).Packed, SKBlendMode.Modulate);
        paint.ColorFilter = filter;
        foreach (var at in (Vector2[])[new(30.3f, 28.6f), new(-3, 20), new(58, 61), new(200, 0)])
        {
            foreach (var clip in _clips)
            {
                // The factors apply from left to right: the centre (12, 9) of the image moves to
                // the origin, is scaled and rotated there and then lands on the chosen place. In
                // another order, the image would turn around a different point.
                var place = Matrix3x2.CreateTranslation(-12, -9) * Matrix3x2.CreateScale(scale, scale * 0.8f)
                    * Matrix3x2.CreateRotation(angle * MathF.PI / 180) * Matrix3x2.CreateTranslation(at);
                using var actual = CreateBackground();
                using var expected = CreateBackground();
                PixelBrush.Draw(PixelBrush.PixelBuffer.Of(pixels)!.Value, Peek(actual), place, clip, tint);
                using (var canvas = new SKCanvas(expected))
                {
                    canvas.ClipRect(clip);
                    // SKMatrix takes its values row by row, with x' = M11 * x + M21 * y + M31, so
                    // M21 comes before M12. Swapping them would reverse the rotation.
                    canvas.SetMatrix(new SKMatrix(place.M11, place.M21, place.M31, place.M12, place.M22, place.M32, 0, 0, 1));
                    using var image = SKImage.FromBitmap(picture);
                    canvas.DrawImage(image, 0, 0, new SKSamplingOptions(SKFilterMode.Linear), paint);
                }
                AssertSimilar(expected, actual, tolerance: 5, $"{at}");
            }
        }
    }

    [Fact]
    public void Several_threads_draw_the_same_image_as_one_thread()
    {
        using var picture = CreateImage();
        using var image = SKImage.FromBitmap(picture);
        using var shared = SKSurface.Create(FramePainter.SoftwareImageInfo(500, 301));
        using var alone = SKSurface.Create(FramePainter.SoftwareImageInfo(500, 301));
        var place = Matrix3x2.CreateRotation(0.3f) * Matrix3x2.CreateScale(1.7f);
        var painter = new Painter();
        painter.Begin(shared.Canvas, 500, 301);
        painter.DrawInParallel(painter.OpenCanvas(place, Vector2.Zero), Draw);
        painter.CloseCanvas();
        painter.End();
        painter.Begin(alone.Canvas, 500, 301);
        Draw(painter.OpenCanvas(place, Vector2.Zero));
        painter.CloseCanvas();
        painter.End();

        using var a = shared.PeekPixels();
        using var b = alone.PeekPixels();
        Assert.True(a.GetPixelSpan().SequenceEqual(b.GetPixelSpan()));
        // Two empty surfaces would be equal too, so something must have been drawn.
        Assert.True(a.GetPixelSpan().ContainsAnyExcept((byte)0));

        void Draw(SKCanvas canvas)
        {
            // Lays out 20 rows of 20 images, 21 pixels apart across and 15 down. Neighbours
            // overlap, so their translucent pixels would differ if the parallel drawing changed
            // the order.
            for (var i = 0; i < 400; i++) canvas.DrawImage(image, i % 20 * 21 - 60.5f, i / 20 * 15 - 260.3f, VertexBatch.Sampling);
        }
    }

    private static void AssertSimilar(SKBitmap expected, SKBitmap actual, int tolerance, string place)
    {
        for (var i = 0; i < Side * Side; i++)
        {
            var (a, b) = (actual.GetPixel(i % Side, i / Side), expected.GetPixel(i % Side, i / Side));
            var difference = Math.Max(Math.Abs(a.Red - b.Red), Math.Max(Math.Abs(a.Green - b.Green), Math.Abs(a.Blue - b.Blue)));
            // The ground is opaque, so the result must keep alpha 255, which the colour difference
            // does not cover.
            Assert.True(difference <= tolerance && a.Alpha == 255, $"{a} instead of {b} at {i % Side}, {i / Side}, placed at {place}");
        }
    }

    /// <summary>
    /// The buffer refers to the memory of the bitmap, which must outlive it. Disposing the pixmap
    /// does not free those pixels.
    /// </summary>
    private static PixelBrush.PixelBuffer Peek(SKBitmap bitmap)
    {
        using var pixels = bitmap.PeekPixels();
        return PixelBrush.PixelBuffer.Of(pixels)!.Value;
    }

    private static SKBitmap CreateBackground()
    {
        var ground = new SKBitmap(new SKImageInfo(Side, Side, SKColorType.Bgra8888, SKAlphaType.Premul));
        ground.Erase(new SKColor(0x9C, 0xC9, 0x63));
        return ground;
    }

    /// <summary>Creates an image with colours of many opacities and a transparent border.</summary>
    private static SKBitmap CreateImage()
    {
        var blots = new SKBitmap(new SKImageInfo(24, 18, SKColorType.Bgra8888, SKAlphaType.Premul));
        blots.Erase(SKColors.Transparent);
        for (var x = 1; x < 23; x++)
        {
            // Alpha wraps at 256: x 8, y 16 gives 0, and x 22, y 16 gives 192. The colour channels
            // stay within a byte.
            for (var y = 1; y < 17; y++)
                blots.SetPixel(x, y, new SKColor((byte)(x * 11), (byte)(y * 15), (byte)(255 - x * 5), (byte)(x * y * 2 % 256)));
        }
        return blots;
    }
}
