using SkiaSharp;

namespace Fernhallow.Engine;

/// <summary>The pixels of an atlas page: as a whole, or packed and cut into pictures when one is needed; a graphics card has a copy of its
/// own. Only for the game's own thread, but for <see cref="Pack"/>.</summary>
/// <param name="step">Pixels of the page for one of these.</param>
internal sealed class PagePixels(SKImage? image, int step)
{
    /// <summary>Pixels that go to the graphics card together.</summary>
    private const int RowsPerUpload = 1 << 19;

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

    /// <summary>Who needs the whole page once more has it from then on: unpacking takes as long as a frame.</summary>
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

    /// <summary>The copy on the graphics card, which draws it without those here. It counts beside the card's passing things, or they would
    /// push it out.</summary>
    internal SKImage? GpuImage(GRContext gpuContext)
    {
        while (_upload != null && Upload(gpuContext)) { }
        if (IsOnGpu(gpuContext)) return _gpuImage;
        ReleaseGpuImage();
        using var unpacked = IsPacked ? _packed!.Cut(SKRectI.Create(Size)) : null;
        (_card, _gpuImage) = (gpuContext, (unpacked ?? _image)?.ToTextureImage(gpuContext, mipmapped: true, budgeted: false));
        return _gpuImage ?? FullImage;
    }

    /// <summary>Brings some rows of the copy, which has time: all together they take longer than a frame.</summary>
    /// <returns>False when nothing is left to bring.</returns>
    internal bool Upload(GRContext gpuContext)
    {
        if (Size.IsEmpty || IsOnGpu(gpuContext)) return false;
        if (_upload is not { Handle: not 0 } || _card != gpuContext)
        {
            ReleaseGpuImage();
            _card = gpuContext;
            var info = new SKImageInfo(RoundForMipmaps(Size.Width), RoundForMipmaps(Size.Height), SKColorType.Rgba8888, SKAlphaType.Premul);
            GRRecordingContext recording = gpuContext; // the other overload leaves no room for the smaller sizes
            _upload = SKSurface.Create(recording, budgeted: false, info, 0, GRSurfaceOrigin.TopLeft, null, shouldCreateWithMips: true);
            if (_upload == null) return false;
        }
        var rows = SKRectI.Create(0, _rows, Size.Width, Math.Min(Math.Max(1, RowsPerUpload / Size.Width), Size.Height - _rows));
        using (var pixels = Cut(rows)) _upload.Canvas.DrawImage(pixels, 0, _rows, SKSamplingOptions.Default, _copying);
        _upload.Flush(submit: true);
        _rows = rows.Bottom;
        if (_rows < Size.Height) return true;
        _gpuImage = _upload.Snapshot();
        _upload.Dispose();
        _upload = null;
        return false;
    }

    /// <param name="part">Lies within the page.</param>
    internal SKImage? Cut(SKRectI part) => IsPacked ? _packed!.Cut(part) : _image?.Subset(part);

    internal int AlphaAt(int x, int y)
    {
        if (x < 0 || y < 0 || x >= Size.Width || y >= Size.Height) return 0;
        if (IsPacked) return (int)(_packed!.At(x, y) >> 24);
        using var pixels = _image?.PeekPixels();
        return pixels?.GetPixelColor(x, y).Alpha ?? 0;
    }

    /// <summary>What takes the place of the whole page, with <see cref="Put"/>. Null when it isn't worth it.</summary>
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

    /// <summary>Can be halved some times without a rest, which would blur the smaller sizes.</summary>
    private static int RoundForMipmaps(int side) => (side + 15) & ~15;

    private void ReleaseGpuImage()
    {
        _gpuImage?.Dispose();
        _upload?.Dispose();
        (_gpuImage, _upload, _rows) = (null, null, 0);
    }
}
