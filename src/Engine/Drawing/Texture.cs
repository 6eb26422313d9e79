using SkiaSharp;

namespace Fernhallow.Engine;

/// <summary>
/// Image that was created while the game runs: pixels of a frame, a loaded PNG, or the picture of a <see cref="RenderTexture"/>.
/// </summary>
public class Texture(int width, int height)
{
    public int Width { get; private protected set; } = width;

    public int Height { get; private protected set; } = height;

    /// <summary>Image with the pixels. Null until something is drawn, and after a restart of the game.</summary>
    public SKImage? Image { get => field is { Handle: not 0 } ? field : null; internal set; }

    /// <summary>Returns the pixels of a sprite without its empty margins. Null while its atlas page is being loaded.</summary>
    public static Texture? Of(Sprite sprite) =>
        sprite.Page?.Cut(sprite.Region) is { } cut ? new Texture(cut.Width, cut.Height) { Image = cut } : null;

    /// <summary>Reads an image. Returns null if the bytes are not a complete image.</summary>
    public static Texture? FromPng(ReadOnlySpan<byte> bytes)
    {
        using var encoded = SKImage.FromEncodedData(bytes);
        return encoded?.ToRasterImage(ensurePixelData: true) is { } pixels
            // Decoding all pixels also finds a file that was cut off after its first lines.
            ? new Texture(pixels.Width, pixels.Height) { Image = pixels } : null;
    }

    /// <summary>Whether the bytes are an image with at most 4096 pixels on each side.</summary>
    public static bool IsImage(ReadOnlySpan<byte> bytes)
    {
        using var data = SKData.CreateCopy(bytes);
        using var codec = SKCodec.Create(data);
        return codec?.Info is { Width: > 0 and <= 4096, Height: > 0 and <= 4096 };
    }

    /// <summary>Returns a copy of the current pixels, or null if there are none.</summary>
    public Texture? Copy()
    {
        if (Image is not { } image) return null;
        using var pixels = new SKBitmap(FramePainter.SoftwareImageInfo(Width, Height));
        // ReadPixels also works for images on a graphics card.
        if (!image.ReadPixels(pixels.Info, pixels.GetPixels(), pixels.RowBytes, 0, 0)) return null;
        pixels.SetImmutable(); // so that the image shares the pixels instead of copying them
        return new Texture(Width, Height) { Image = SKImage.FromBitmap(pixels) };
    }

    /// <summary>Releases the pixels. Components that still use the texture show nothing.</summary>
    public void Release()
    {
        Image?.Dispose();
        Image = null;
    }

    public byte[] ToPng()
    {
        if (Image == null) return [];
        using var data = Image.Encode(SKEncodedImageFormat.Png, 90);
        return data.ToArray();
    }
}
