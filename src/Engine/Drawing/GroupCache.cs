using SkiaSharp;

namespace Fernhallow.Engine;

/// <summary>
/// Cached image of a static <see cref="SortingGroup"/> at the current zoom, with a margin around the view. When the camera moves, only the
/// part that becomes visible is drawn.
/// </summary>
internal sealed class GroupCache
{
    /// <summary>Width of the margin around the view, in pixels.</summary>
    private const int Margin = 160;

    /// <summary>Largest factor by which the image is stretched while the camera zooms.</summary>
    private const float MaxStretch = 1.6f;

    /// <summary>Number of frames for which the light must stay the same before a tinted copy of the image is created.</summary>
    private const int StableFrames = 3;

    private static readonly SKSamplingOptions _smooth = new(SKFilterMode.Linear);

    private readonly Painter _painter = new();
    private readonly SKPaint _paint = new();
    private readonly DeferredImageDisposal _disposal;
    private SKSurface? _front;
    private SKSurface? _back;
    private SKImage? _image;
    private SKImage? _tintedImage;
    private int _stableFrames;
    // part of the world that the image shows, in pixels at this zoom; y points upwards, so Top is the lower edge
    private SKRectI _area;
    private float _scale;
    private float _asked;
    private int _frame;
    private int _changes;
    private Color _tint = Color.White;

    internal GroupCache() => _disposal = new DeferredImageDisposal(this);

    /// <summary>Draws the cached image. Returns false if the content must be drawn directly, for example for a second camera.</summary>
    internal bool Draw(Painter painter, in Matrix3x2 worldToPixels, bool isDirty, Action<Painter, Matrix3x2> content)
    {
        var scale = worldToPixels.M11;
        var (x, y) = (worldToPixels.M31, worldToPixels.M32);
        if (!painter.CachesGroups || painter.Frame == _frame || worldToPixels != new Matrix3x2(scale, 0, 0, scale, x, y)) return false;
        // While the camera zooms, the world can lie between two pixels.
        var isExact = x == MathF.Floor(x) && y == MathF.Floor(y);
        _frame = painter.Frame;
        var rests = _asked == scale;
        _asked = scale;
        if (isDirty || _changes != AtlasPage.PixelVersion || _image is { Handle: 0 }) _area = SKRectI.Empty;
        _changes = AtlasPage.PixelVersion;
        var (left, top) = ((int)MathF.Floor(-x), (int)MathF.Floor(-y));
        var view = new SKRectI(left, top, left + (int)painter.Size.X + 1, top + (int)painter.Size.Y + 1);
        var stretch = scale / _scale;
        if (stretch != 1 && (rests || !IsGoodEnough(view, stretch)))
        {
            (_scale, stretch) = (scale, 1);
            _area = SKRectI.Empty;
        }
        if (stretch == 1 && !_area.Contains(view)) Redraw(view, content);
        if (_image == null) return false;

        var tint = Lights.World.Tint;
        if (tint != _tint)
        {
            _tint = tint;
            DiscardTintedImage();
            _paint.ColorFilter?.Dispose();
            _paint.ColorFilter = tint == Color.White ? null : SKColorFilter.CreateBlendMode(tint.Packed, SKBlendMode.Modulate);
        }
        var place = SKRect.Create(
            _area.Left * stretch + x, painter.Size.Y - (_area.Bottom * stretch + y), _area.Width * stretch, _area.Height * stretch);
        var canvas = painter.Canvas;
        if (stretch != 1 || !isExact) canvas.DrawImage(_image, place, _smooth, _paint);
        else if (tint != Color.White && TintedImage() is { } lit) canvas.DrawImage(lit, place.Left, place.Top, SKSamplingOptions.Default);
        else canvas.DrawImage(_image, place.Left, place.Top, SKSamplingOptions.Default, _paint);
        return true;
    }

    /// <summary>Whether the stretched image can be used for the moment: it fills the view, and single pixels are not visible.</summary>
    private bool IsGoodEnough(SKRectI view, float stretch) => stretch is < MaxStretch and > 1 / MaxStretch &&
        _area.Left * stretch <= view.Left && _area.Top * stretch <= view.Top
            && _area.Right * stretch >= view.Right && _area.Bottom * stretch >= view.Bottom;

    /// <summary>Returns up to four rectangles that together cover the whole area except for the known part.</summary>
    private static SKRectI[] Subtract(SKRectI known, SKRectI whole) => known.IsEmpty ? [whole] :
    [
        whole with { Bottom = known.Top }, whole with { Top = known.Bottom },
        new(whole.Left, known.Top, known.Left, known.Bottom), new(known.Right, known.Top, whole.Right, known.Bottom),
    ];

    /// <summary>
    /// Returns a copy of the image in the colour of the light. It is created only if the light doesn't change, as at night. Without a
    /// graphics card, tinting the image in each frame takes longer than the rest of the frame.
    /// </summary>
    private SKImage? TintedImage()
    {
        if (_tintedImage != null || !FramePainter.IsSoftwareRendering || ++_stableFrames < StableFrames) return _tintedImage;
        var surface = CleanBack();
        surface.Canvas.DrawImage(_image, 0, 0, SKSamplingOptions.Default, _paint);
        return _tintedImage = _disposal.Track(surface.Snapshot());
    }

    private void DiscardTintedImage()
    {
        _tintedImage?.Dispose();
        _tintedImage = null;
        _stableFrames = 0;
    }

    /// <summary>Clears the second surface and returns it. The tinted image is discarded, because it was drawn on this surface.</summary>
    private SKSurface CleanBack()
    {
        DiscardTintedImage();
        if (_back is not { Handle: not 0 } || _back.Canvas.DeviceClipBounds.Size != _area.Size)
        {
            _back?.Dispose();
            _back = _disposal.Track(FramePainter.NewSurface(_area.Width, _area.Height));
        }
        _back.Canvas.Clear(SKColors.Transparent);
        return _back;
    }

    private void Redraw(SKRectI view, Action<Painter, Matrix3x2> content)
    {
        var before = _area;
        _area = SKRectI.Inflate(view, Margin, Margin);
        var back = CleanBack();
        var canvas = back.Canvas;
        var whole = new SKRectI(0, 0, _area.Width, _area.Height);
        var known = SKRectI.Empty;
        if (_image != null && before.IntersectsWith(_area))
        {
            var old = SKRectI.Create(before.Left - _area.Left, _area.Bottom - before.Bottom, before.Width, before.Height);
            canvas.DrawImage(_image, old.Left, old.Top, SKSamplingOptions.Default);
            known = SKRectI.Intersect(old, whole);
        }
        // The image is stored without the light, which may change in every frame at dusk.
        var light = Lights.World.Tint;
        Lights.World.Tint = Color.White;
        foreach (var part in Subtract(known, whole))
        {
            if (part.IsEmpty) continue;
            canvas.Save();
            canvas.ClipRect(part);
            _painter.Begin(canvas, _area.Width, _area.Height);
            content(_painter, new Matrix3x2(_scale, 0, 0, _scale, -_area.Left, -_area.Top));
            _painter.End();
            canvas.Restore();
        }
        Lights.World.Tint = light;
        _image?.Dispose();
        _image = _disposal.Track(back.Snapshot());
        (_front, _back) = (back, _front);
    }
}
