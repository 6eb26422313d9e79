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

    /// <summary>The largest factor without a graphics card, where drawing a new image takes much longer.</summary>
    private const float MaxSoftwareStretch = 3;

    /// <summary>
    /// Number of frames over which the image for a new zoom is drawn if there is no graphics card. In one frame, it would take so long that
    /// the game stops for a moment.
    /// </summary>
    private const int RedrawFrames = 8;

    /// <summary>Factor by which <see cref="_coarseImage"/> is smaller than the view.</summary>
    private const int Coarseness = 4;

    /// <summary>Number of frames for which the light must stay the same before a tinted copy of the image is created.</summary>
    private const int StableFrames = 3;

    /// <summary>
    /// Number of frames after which the unused second surface is released. It is as large as the view, and isn't needed while the camera
    /// rests.
    /// </summary>
    private const int SurfaceKept = 90;

    private static readonly SKSamplingOptions _smooth = new(SKFilterMode.Linear);

    private readonly Painter _painter = new();
    private readonly SKPaint _paint = new();
    private readonly DeferredImageDisposal _disposal;
    private SKSurface? _front;
    private SKSurface? _back;
    private int _backUsed; // frame in which the second surface was last cleared
    private SKImage? _image;
    private SKImage? _tintedImage;
    private int _stableFrames;
    private SKImage? _coarseImage; // shown beyond the edges of the image while the camera zooms out without a graphics card
    private SKRectI _coarseArea;
    private float _coarseScale;
    private SKRectI _nextArea; // area of the image for the new zoom, which is being drawn on the second surface
    private int _nextRows; // number of its rows that are finished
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
        _frame = painter.Frame;
        if (isDirty || _changes != AtlasPage.PixelVersion || _image is { Handle: 0 }) _area = SKRectI.Empty;
        _changes = AtlasPage.PixelVersion;
        var (left, top) = ((int)MathF.Floor(-x), (int)MathF.Floor(-y));
        var view = new SKRectI(left, top, left + (int)painter.Size.X + 1, top + (int)painter.Size.Y + 1);
        var stretch = UpdateImage(view, scale, content);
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
        if (stretch != 1 && !Covers(view, _area, stretch)) DrawCoarse(canvas, view, scale, new Vector2(x, y), painter.Size.Y, content);
        else if (stretch == 1) DiscardCoarseImage();
        var lit = tint == Color.White ? null : _nextRows > 0 ? _tintedImage : TintedImage();
        var (image, paint) = lit == null ? (_image, _paint) : (lit, null);
        // While the camera zooms, the world can lie between two pixels.
        if (stretch != 1 || x != MathF.Floor(x) || y != MathF.Floor(y)) canvas.DrawImage(image, place, _smooth, paint);
        else canvas.DrawImage(image, place.Left, place.Top, SKSamplingOptions.Default, paint);
        if (_back != null && _tintedImage == null && _nextRows == 0 && _frame - _backUsed > SurfaceKept)
        {
            _back.Dispose();
            _back = null;
        }
        return true;
    }

    /// <summary>Draws what the image lacks. Returns the factor by which the image has to be stretched in this frame.</summary>
    private float UpdateImage(SKRectI view, float scale, Action<Painter, Matrix3x2> content)
    {
        var (rests, stretch) = (_asked == scale, scale / _scale);
        _asked = scale;
        if (stretch == 1 || !rests) _nextRows = 0;
        bool isTooOld;
        // A screenshot without a window has to be complete at once.
        if (FramePainter.IsSoftwareRendering && AtlasPage.EvictionEnabled && !_area.IsEmpty)
        {
            if (stretch != 1 && rests && RedrawGradually(view, scale, content)) stretch = 1;
            isTooOld = stretch is > MaxSoftwareStretch or < 1 / MaxSoftwareStretch;
        }
        else
        {
            isTooOld = stretch != 1 && (rests || stretch is > MaxStretch or < 1 / MaxStretch || !Covers(view, _area, stretch));
        }
        if (isTooOld)
        {
            (_scale, stretch) = (scale, 1);
            _area = SKRectI.Empty;
        }
        if (stretch == 1 && !_area.Contains(view)) Redraw(view, content);
        return stretch;
    }

    /// <summary>Whether a stretched image fills the view.</summary>
    private static bool Covers(SKRectI view, SKRectI area, float stretch) =>
        area.Left * stretch <= view.Left && area.Top * stretch <= view.Top
            && area.Right * stretch >= view.Right && area.Bottom * stretch >= view.Bottom;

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
        var surface = CleanBack(_area);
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
    private SKSurface CleanBack(SKRectI area)
    {
        DiscardTintedImage();
        return NextBack(area);
    }

    private SKSurface NextBack(SKRectI area)
    {
        if (_back is not { Handle: not 0 } || _back.Canvas.DeviceClipBounds.Size != area.Size)
        {
            _back?.Dispose();
            _back = _disposal.Track(FramePainter.NewSurface(area.Width, area.Height));
        }
        _back.Canvas.Clear(SKColors.Transparent);
        _backUsed = _frame;
        return _back;
    }

    private void Redraw(SKRectI view, Action<Painter, Matrix3x2> content)
    {
        var before = _area;
        _area = SKRectI.Inflate(view, Margin, Margin);
        var back = CleanBack(_area);
        var whole = new SKRectI(0, 0, _area.Width, _area.Height);
        var known = SKRectI.Empty;
        if (_image != null && before.IntersectsWith(_area))
        {
            var old = SKRectI.Create(before.Left - _area.Left, _area.Bottom - before.Bottom, before.Width, before.Height);
            back.Canvas.DrawImage(_image, old.Left, old.Top, SKSamplingOptions.Default);
            known = SKRectI.Intersect(old, whole);
        }
        foreach (var part in Subtract(known, whole))
        {
            if (!part.IsEmpty) DrawPart(back.Canvas, part, _area, _scale, Color.White, content);
        }
        UseBack();
    }

    /// <summary>
    /// Draws the next rows of the image for a new zoom. Returns true when the image is complete. Until then, the old one is stretched.
    /// </summary>
    private bool RedrawGradually(SKRectI view, float scale, Action<Painter, Matrix3x2> content)
    {
        if (_nextRows == 0)
        {
            if (_tintedImage != null) _back?.Dispose(); // the tinted image keeps its pixels, and is shown until the new image is complete
            NextBack(_nextArea = SKRectI.Inflate(view, Margin, Margin));
        }
        var (width, height) = (_nextArea.Width, _nextArea.Height);
        var rows = new SKRectI(0, _nextRows, width, Math.Min(height, _nextRows + height / RedrawFrames + 1));
        DrawPart(_back!.Canvas, rows, _nextArea, scale, Color.White, content);
        _nextRows = rows.Bottom;
        if (_nextRows < height) return false;
        (_area, _scale, _nextRows) = (_nextArea, scale, 0);
        DiscardTintedImage();
        UseBack();
        return true;
    }

    /// <summary>Fills the view with an image of a larger area in a low resolution.</summary>
    /// <param name="origin">Position of the world's origin on the screen.</param>
    private void DrawCoarse(
        SKCanvas canvas, SKRectI view, float scale, Vector2 origin, float screenHeight, Action<Painter, Matrix3x2> content)
    {
        if (_coarseImage is not { Handle: not 0 } || !Covers(view, _coarseArea, scale / _coarseScale))
        {
            DiscardCoarseImage();
            _coarseScale = scale / Coarseness;
            _coarseArea = new SKRectI(
                view.Left / Coarseness, view.Top / Coarseness, view.Right / Coarseness, view.Bottom / Coarseness);
            _coarseArea.Inflate(_coarseArea.Width / 2, _coarseArea.Height / 2);
            using var surface = FramePainter.NewSurface(_coarseArea.Width, _coarseArea.Height);
            DrawPart(surface.Canvas, new SKRectI(0, 0, _coarseArea.Width, _coarseArea.Height), _coarseArea, _coarseScale, _tint, content);
            _coarseImage = _disposal.Track(surface.Snapshot());
        }
        var stretch = scale / _coarseScale;
        canvas.DrawImage(_coarseImage, SKRect.Create(_coarseArea.Left * stretch + origin.X,
            screenHeight - (_coarseArea.Bottom * stretch + origin.Y), _coarseArea.Width * stretch, _coarseArea.Height * stretch), _smooth);
    }

    private void DiscardCoarseImage()
    {
        _coarseImage?.Dispose();
        _coarseImage = null;
    }

    /// <summary>Draws a part of an area.</summary>
    /// <param name="part">The part, in pixels from the top left corner of the area.</param>
    /// <param name="light">White for an image that is kept, because the light may change in every frame at dusk.</param>
    private void DrawPart(SKCanvas canvas, SKRectI part, SKRectI area, float scale, Color light, Action<Painter, Matrix3x2> content)
    {
        var before = Lights.World.Tint;
        Lights.World.Tint = light;
        canvas.Save();
        canvas.ClipRect(part);
        _painter.Begin(canvas, area.Width, area.Height);
        content(_painter, new Matrix3x2(scale, 0, 0, scale, -area.Left, -area.Top));
        _painter.End();
        canvas.Restore();
        Lights.World.Tint = before;
    }

    /// <summary>Makes the picture on the second surface the cached image.</summary>
    private void UseBack()
    {
        _image?.Dispose();
        _image = _disposal.Track(_back!.Snapshot());
        (_front, _back) = (_back, _front);
    }
}
