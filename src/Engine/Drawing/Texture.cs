using SkiaSharp;

namespace Fernhallow.Engine;

/// <summary>Pixels made while the game runs: what was read back from the frame, a loaded PNG, the picture of a
/// <see cref="RenderTexture"/>.</summary>
public class Texture(int width, int height)
{
    public int Width { get; private protected set; } = width;

    public int Height { get; private protected set; } = height;

    /// <summary>Null as long as nothing has been drawn into it, and once more when a restart has let go of it.</summary>
    public SKImage? Image { get => field is { Handle: not 0 } ? field : null; internal set; }

    /// <summary>The pixels of a drawing, without the empty room around it. Null while its page is on its way.</summary>
    public static Texture? Of(Sprite sprite) =>
        sprite.Page?.Cut(sprite.Region) is { } cut ? new Texture(cut.Width, cut.Height) { Image = cut } : null;

    /// <summary>Null when the bytes are no picture.</summary>
    public static Texture? FromPng(ReadOnlySpan<byte> bytes)
    {
        using var encoded = SKImage.FromEncodedData(bytes);
        return encoded?.ToRasterImage(ensurePixelData: true) is { } pixels
            ? new Texture(pixels.Width, pixels.Height) { Image = pixels } : null; // a picture can break off behind its first lines
    }

    /// <summary>Whether the bytes are a picture of a size that can be shown.</summary>
    public static bool IsImage(ReadOnlySpan<byte> bytes)
    {
        using var data = SKData.CreateCopy(bytes);
        using var codec = SKCodec.Create(data);
        return codec?.Info is { Width: > 0 and <= 4096, Height: > 0 and <= 4096 };
    }

    /// <summary>The pixels as they are now, or null when there are none.</summary>
    public Texture? Copy()
    {
        if (Image is not { } image) return null;
        using var pixels = new SKBitmap(FramePainter.SoftwareImageInfo(Width, Height));
        if (!image.ReadPixels(pixels.Info, pixels.GetPixels(), pixels.RowBytes, 0, 0)) return null; // also from a graphics card
        pixels.SetImmutable(); // the image shares them
        return new Texture(Width, Height) { Image = SKImage.FromBitmap(pixels) };
    }

    /// <summary>Lets go of the pixels. Whoever still shows them shows nothing.</summary>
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
