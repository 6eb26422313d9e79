using SkiaSharp;

namespace Fernhallow.Engine;

/// <summary>
/// Pixels of an atlas page, as one image or in a compressed form from which single sprites are extracted. A graphics card has its own copy.
/// Use this class only on the game's thread, except for <see cref="Pack"/>.
/// </summary>
/// <param name="step">Number of pixels of the page in one stored pixel: 2 if the page was loaded at half its size.</param>
internal sealed class PagePixels(SKImage? image, int step)
{
    /// <summary>Number of pixels that are copied to the graphics card in one step.</summary>
    private const int PixelsPerUpload = 1 << 19;

    private static readonly SKPaint _copying = new() { BlendMode = SKBlendMode.Src };

    private SKImage? _image = image;
    private PackedPixels? _packed;
    private SKImage? _gpuImage;
    private SKSurface? _upload;
    private int _rows;
    private GRContext? _card;

    internal int Step { get; } = step;

    internal SKSizeI Size { get; } = image?.Info.Size ?? default;

    internal bool IsPacked => _packed != null && _image == null;

    internal long Bytes => (_image?.Info.BytesSize64 ?? 0) + (_packed?.Bytes ?? 0);

    /// <summary>
    /// Complete image of the page. After the first use, the page stays uncompressed, because unpacking takes as long as a frame.
    /// </summary>
    internal SKImage? FullImage
    {
        get
        {
            if (_image != null || _packed == null) return _image;
            _image = _packed.Cut(SKRectI.Create(Size));
            _packed = null;
            return _image;
        }
    }

    /// <summary>
    /// Returns the copy on the graphics card. This copy doesn't count for the card's cache, because temporary images would displace it.
    /// </summary>
    internal SKImage? GpuImage(GRContext gpuContext)
    {
        while (_upload != null && Upload(gpuContext)) { }
        if (IsOnGpu(gpuContext)) return _gpuImage;
        ReleaseGpuImage();
        using var unpacked = IsPacked ? _packed!.Cut(SKRectI.Create(Size)) : null;
        (_card, _gpuImage) = (gpuContext, (unpacked ?? _image)?.ToTextureImage(gpuContext, mipmapped: true, budgeted: false));
        return _gpuImage ?? FullImage;
    }

    /// <summary>Copies the next rows to the graphics card. Copying all rows at once would take longer than a frame.</summary>
    /// <returns>False if nothing is left to copy.</returns>
    internal bool Upload(GRContext gpuContext)
    {
        if (Size.IsEmpty || IsOnGpu(gpuContext)) return false;
        if (_upload is not { Handle: not 0 } || _card != gpuContext)
        {
            ReleaseGpuImage();
            _card = gpuContext;
            var info = new SKImageInfo(RoundForMipmaps(Size.Width), RoundForMipmaps(Size.Height), SKColorType.Rgba8888, SKAlphaType.Premul);
            GRRecordingContext recording = gpuContext; // selects the overload that reserves memory for mipmaps
            _upload = SKSurface.Create(recording, budgeted: false, info, 0, GRSurfaceOrigin.TopLeft, null, shouldCreateWithMips: true);
            if (_upload == null) return false;
        }
        var rows = SKRectI.Create(0, _rows, Size.Width, Math.Min(Math.Max(1, PixelsPerUpload / Size.Width), Size.Height - _rows));
        using (var pixels = Cut(rows)) _upload.Canvas.DrawImage(pixels, 0, _rows, SKSamplingOptions.Default, _copying);
        _upload.Flush(submit: true);
        _rows = rows.Bottom;
        if (_rows < Size.Height) return true;
        _gpuImage = _upload.Snapshot();
        _upload.Dispose();
        _upload = null;
        return false;
    }

    /// <param name="part">Rectangle within the page.</param>
    internal SKImage? Cut(SKRectI part) => IsPacked ? _packed!.Cut(part) : _image?.Subset(part);

    internal int AlphaAt(int x, int y)
    {
        if (x < 0 || y < 0 || x >= Size.Width || y >= Size.Height) return 0;
        if (IsPacked) return (int)(_packed!.At(x, y) >> 24);
        using var pixels = _image?.PeekPixels();
        return pixels?.GetPixelColor(x, y).Alpha ?? 0;
    }

    /// <summary>
    /// Compresses the image. Pass the result to <see cref="Put"/> to replace the image. Null if the result isn't much smaller.
    /// </summary>
    internal PackedPixels? Pack() => _image == null ? null : PackedPixels.Of(_image);

    internal void Put(PackedPixels packed)
    {
        _packed = packed;
        _image?.Dispose();
        _image = null;
    }

    internal void Release()
    {
        _image?.Dispose();
        _image = null;
        ReleaseGpuImage();
    }

    private bool IsOnGpu(GRContext gpuContext) => _gpuImage is { Handle: not 0 } && _card == gpuContext;

    /// <summary>Rounds a size up, so that it can be halved several times. A remainder would blur the mipmaps.</summary>
    private static int RoundForMipmaps(int side) => (side + 15) & ~15;

    private void ReleaseGpuImage()
    {
        _gpuImage?.Dispose();
        _upload?.Dispose();
        (_gpuImage, _upload, _rows) = (null, null, 0);
    }
}
