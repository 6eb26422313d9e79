/*
 * Checks that an image compressed by PackedPixels gives back its exact pixels, for the whole image
 * as well as for small parts, and that Of returns null when compression doesn't pay. The drawn
 * test image mixes empty areas, even colours, soft edges and narrow stripes, so that both long
 * runs and quick changes of colour occur.
 */
using SkiaSharp;

namespace Fernhallow.Engine.Tests;

public sealed class PackedPixelsTests
{
    [Theory]
    [InlineData(90)]
    [InlineData(1100)] // each line is compressed in more than one piece
    public void Any_part_of_a_compressed_image_can_be_restored_without_a_difference(int width)
    {
        using var drawn = Draw(width, 40);
        using var pixels = drawn.PeekPixels();
        var packed = PackedPixels.Of(drawn)!;

        // The result must take at most half of the raw size of 4 bytes per pixel, for example 7200
        // of 14400 bytes at a width of 90.
        Assert.InRange(packed.Bytes, 1, width * 40 * 4 / 2);
        // Right and bottom are exclusive, so (0, 3, 1, 4) is a single pixel. The others are the
        // whole image, a cut through oval and stripes, the last two columns, a piece of the last
        // row and a piece near the middle.
        foreach (var part in (SKRectI[])[new(0, 0, width, 40), new(0, 3, 1, 4), new(17, 5, 62, 39), new(width - 2, 0, width, 40),
            new(30, 39, width, 40), new(width / 2 - 45, 2, width / 2 - 10, 38)])
        {
            using var cut = packed.Cut(part);
            using var cutPixels = cut.PeekPixels();
            Assert.Equal(part.Size, cut.Info.Size);
            for (var x = 0; x < part.Width; x++)
            {
                for (var y = 0; y < part.Height; y++)
                    Assert.Equal(pixels.GetPixelColor(part.Left + x, part.Top + y), cutPixels.GetPixelColor(x, y));
            }
        }
        // The alpha is in the top 8 bits of the value. (45, 20) is the centre of the first oval,
        // and (0, 0) is empty.
        Assert.Equal((pixels.GetPixelColor(45, 20).Alpha, (byte)0), ((byte)(packed.At(45, 20) >> 24), (byte)(packed.At(0, 0) >> 24)));
    }

    [Fact]
    public void An_image_without_areas_of_one_colour_is_not_compressed()
    {
        using var noise = new SKBitmap(new SKImageInfo(40, 20, SKColorType.Bgra8888, SKAlphaType.Premul));
        // Blue grows by one from pixel to pixel, so no two neighbours in a line are equal.
        for (var i = 0; i < 800; i++) noise.SetPixel(i % 40, i / 40, new SKColor((byte)(i * 7), (byte)(i * 31), (byte)i));
        using var image = SKImage.FromBitmap(noise);
        Assert.Null(PackedPixels.Of(image));
    }

    /// <summary>Draws two ovals with soft edges and some narrow stripes on a transparent background.</summary>
    private static SKImage Draw(int width, int height)
    {
        using var surface = SKSurface.Create(new SKImageInfo(width, height, SKColorType.Bgra8888, SKAlphaType.Premul));
        surface.Canvas.Clear(SKColors.Transparent);
        using var paint = new SKPaint { IsAntialias = true, Color = new SKColor(0xF6, 0xB4, 0x3C, 0xC0) };
        surface.Canvas.DrawOval(45, 20, 30, 17, paint);
        // At a width of 90, this oval lies outside the image and leaves no trace.
        surface.Canvas.DrawOval(520, 20, 30, 17, paint);
        for (var x = 50; x < 62; x += 3) surface.Canvas.DrawRect(x, 0, 1 + x % 2, height, paint);
        return surface.Snapshot();
    }
}
