using SkiaSharp;

namespace Fernhallow.Engine;

/// <summary>The pixels of an atlas page: as a whole, or packed and cut into pictures when one is needed. Only for the game's own thread,
/// but for <see cref="Pack"/>.</summary>
/// <param name="step">Pixels of the page for one of these.</param>
internal sealed class PagePixels(SKImage? image, int step)
{
    private SKImage? _image = image;
    private PackedPixels? _packed;

    internal int Step { get; } = step;

    internal SKSizeI Size { get; } = image?.Info.Size ?? default;

    internal bool IsPacked => _packed != null && _image == null;

    internal long Bytes => (_image?.Info.BytesSize64 ?? 0) + (_packed?.Bytes ?? 0);

    /// <summary>Who needs the whole page once more has it from then on: unpacking takes as long as a frame.</summary>
    internal SKImage? Whole
    {
        get
        {
            if (_image != null || _packed == null) return _image;
            _image = _packed.Cut(SKRectI.Create(Size));
            _packed = null;
            return _image;
        }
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
        Release();
    }

    internal void Release()
    {
        _image?.Dispose();
        _image = null;
    }
}
