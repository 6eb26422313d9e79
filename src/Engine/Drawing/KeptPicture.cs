using SkiaSharp;

namespace Fernhallow.Engine;

/// <summary>
/// What a still group looks like at the present zoom, with some room around the view. While the camera moves only what comes into sight
/// is drawn anew.
/// </summary>
internal sealed class KeptPicture
{
    /// <summary>Pixels kept around the view.</summary>
    private const int Margin = 160;

    /// <summary>How far the picture is stretched while the camera zooms.</summary>
    private const float MostStretch = 1.6f;

    /// <summary>How long a light must rest to be worth a picture of its own.</summary>
    private const int FramesAlike = 3;

    private static readonly SKSamplingOptions _smooth = new(SKFilterMode.Linear);

    private readonly Painter _painter = new();
    private readonly SKPaint _paint = new();
    private readonly OwnPixels _own;
    private SKSurface? _front;
    private SKSurface? _back;
    private SKImage? _image;
    private SKImage? _lit;
    private int _alike;
    private SKRectI _area; // in pixels of the world at this zoom, y upwards: Top is the smaller one
    private float _scale;
    private float _asked;
    private int _frame;
    private int _changes;
    private Color _tint = Color.White;

    internal KeptPicture() => _own = new OwnPixels(this);

    /// <summary>Draws the picture, or returns false when the content has to be drawn itself, as for a second camera.</summary>
    internal bool Draw(Painter painter, in Matrix3x2 worldToPixels, bool stale, Action<Painter, Matrix3x2> content)
    {
        var scale = worldToPixels.M11;
        var (x, y) = ((int)worldToPixels.M31, (int)worldToPixels.M32);
        if (!painter.Keeps || painter.Frame == _frame || worldToPixels != new Matrix3x2(scale, 0, 0, scale, x, y)) return false;
        _frame = painter.Frame;
        var rests = _asked == scale;
        _asked = scale;
        if (stale || _changes != AtlasPage.Changes || _image is { Handle: 0 }) _area = SKRectI.Empty;
        _changes = AtlasPage.Changes;
        var view = new SKRectI(-x, -y, (int)painter.Size.X - x, (int)painter.Size.Y - y);
        var stretch = scale / _scale;
        if (stretch != 1 && (rests || !Reaches(view, stretch)))
        {
            (_scale, stretch) = (scale, 1);
            _area = SKRectI.Empty;
        }
        if (stretch == 1 && !_area.Contains(view)) Renew(view, content);
        if (_image == null) return false;

        var tint = Lights.World.Tint;
        if (tint != _tint)
        {
            _tint = tint;
            ForgetLit();
            _paint.ColorFilter?.Dispose();
            _paint.ColorFilter = tint == Color.White ? null : SKColorFilter.CreateBlendMode(tint.Packed, SKBlendMode.Modulate);
        }
        var (left, top) = (_area.Left * stretch + x, painter.Size.Y - (_area.Bottom * stretch + y));
        if (stretch == 1 && tint != Color.White && Lit() is { } lit) painter.Canvas.DrawImage(lit, left, top, SKSamplingOptions.Default);
        else if (stretch == 1) painter.Canvas.DrawImage(_image, left, top, SKSamplingOptions.Default, _paint);
        else painter.Canvas.DrawImage(_image, SKRect.Create(left, top, _area.Width * stretch, _area.Height * stretch), _smooth, _paint);
        return true;
    }

    /// <summary>Whether the stretched picture is good enough for a moment: it fills the view and has no blocks.</summary>
    private bool Reaches(SKRectI view, float stretch) => stretch is < MostStretch and > 1 / MostStretch &&
        _area.Left * stretch <= view.Left && _area.Top * stretch <= view.Top
            && _area.Right * stretch >= view.Right && _area.Bottom * stretch >= view.Bottom;

    /// <summary>What is left of a picture beside a part of it.</summary>
    private static SKRectI[] Around(SKRectI known, SKRectI whole) => known.IsEmpty ? [whole] :
    [
        whole with { Bottom = known.Top }, whole with { Top = known.Bottom },
        new(whole.Left, known.Top, known.Left, known.Bottom), new(known.Right, known.Top, whole.Right, known.Bottom),
    ];

    /// <summary>The picture in a light that rests, as at night. Without a graphics card, to colour it anew takes longer than all the rest
    /// of a frame.</summary>
    private SKImage? Lit()
    {
        if (_lit != null || !FramePainter.InMemoryNow || ++_alike < FramesAlike) return _lit;
        var surface = CleanBack();
        surface.Canvas.DrawImage(_image, 0, 0, SKSamplingOptions.Default, _paint);
        return _lit = _own.Hold(surface.Snapshot());
    }

    private void ForgetLit()
    {
        _lit?.Dispose();
        _lit = null;
        _alike = 0;
    }

    /// <summary>The other surface, empty. It is free but for the picture in its light, which is forgotten.</summary>
    private SKSurface CleanBack()
    {
        ForgetLit();
        if (_back is not { Handle: not 0 } || _back.Canvas.DeviceClipBounds.Size != _area.Size)
        {
            _back?.Dispose();
            _back = _own.Hold(FramePainter.NewSurface(_area.Width, _area.Height));
        }
        _back.Canvas.Clear(SKColors.Transparent);
        return _back;
    }

    private void Renew(SKRectI view, Action<Painter, Matrix3x2> content)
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
        // Kept without the light, which may change with every frame at dusk.
        var light = Lights.World.Tint;
        Lights.World.Tint = Color.White;
        foreach (var part in Around(known, whole))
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
        _image = _own.Hold(back.Snapshot());
        (_front, _back) = (back, _front);
    }
}
