using SkiaSharp;

namespace Fernhallow.Engine;

/// <summary>
/// Draws pictures, shapes and, through a canvas, text onto a surface. Every matrix leads to pixels counted from the bottom left, y upwards;
/// the painter turns the picture over once, when it hands it to the surface. Neighbouring pictures of one atlas page become one call.
/// </summary>
public sealed class Painter
{
    private const float LargeFill = 256 * 256;
    private const int MaxThreads = 8;

    /// <summary>The least room, as a part of its length, into which the middle of a framed picture is squeezed.</summary>
    private const float MinWhole = 0.7f;

    /// <summary>A middle that loses no more than this, in pixels of the drawing, isn't cut: buttons have their gloss in theirs.</summary>
    private const float MinCut = 10;

    /// <summary>Pictures that are drawn still smaller need a prepared size, or they would flicker.</summary>
    private const float MinClear = 0.25f;

    /// <summary>Smaller pieces, in pixels of the surface, come sooner with their neighbours.</summary>
    private const float LargePiece = 1000;

    private static readonly SKSamplingOptions _unprepared = new(SKFilterMode.Linear);

    private readonly VertexBatch _batch = new();
    private readonly Stack<float> _opacities = new();
    private readonly Stack<RectF> _clips = new();
    private readonly SKPaint _paint = new() { IsAntialias = true };
    private readonly SKPaint _piecePaint = new(); // soft edges would leave seams between the pieces of a frame
    private readonly SKPixmap _peeked = new();
    private SKCanvas? _canvas;
    private PixelBrush.PixelBuffer? _pixels;
    private int _layers;

    /// <summary>True for the one that draws the screen: still groups keep their picture for it.</summary>
    internal bool CachesGroups { get; init; }

    /// <summary>Set as long as the screen is drawn without a graphics card.</summary>
    internal ScaledSpriteCache? SpriteCache { get; set; }

    /// <summary>Grows with every frame that it draws.</summary>
    internal int Frame { get; private set; }

    /// <summary>Size of the surface in pixels.</summary>
    public Vector2 Size { get; private set; }

    /// <summary>Multiplies everything drawn through the painter; what draws on <see cref="Canvas"/> applies it itself.</summary>
    public float Opacity { get; private set; } = 1;

    /// <summary>What is not clipped away, in pixels.</summary>
    public RectF Clip { get; private set; }

    /// <summary>The surface itself, for text and shapes: pixels from the top left, y downwards. Pictures drawn before lie below.</summary>
    public SKCanvas Canvas
    {
        get
        {
            Flush();
            return _canvas ?? throw new InvalidOperationException("The painter has no surface now.");
        }
    }

    /// <summary>The pixels themselves, for what is quicker without the surface. Null on a graphics card, and where it draws into a
    /// layer.</summary>
    internal PixelBrush.PixelBuffer? Pixels => _layers == 0 ? _pixels : null;

    /// <summary>Draws a picture with its pivot on the origin; one unit is one pixel of the drawing.</summary>
    public void DrawSprite(Sprite sprite, in Matrix3x2 toPixels, Color tint) => Stretch(sprite, sprite.Trimmed, toPixels, tint);

    /// <summary>Stretches the whole drawing over a box.</summary>
    /// <param name="part">Shows only this part of it, from 0 to 1, in its place.</param>
    public void DrawSprite(Sprite sprite, RectF rect, in Matrix3x2 toPixels, Color tint, RectF? part = null)
    {
        if (sprite.Size.X <= 0 || sprite.Size.Y <= 0) return;
        var scale = rect.Size / sprite.Size;
        var trimmed = sprite.Trimmed;
        var corner = new Vector2(sprite.Pivot.X, sprite.Size.Y - sprite.Pivot.Y); // from the drawing's bottom left to its pivot
        var shown = new RectF(rect.Min + (trimmed.Min + corner) * scale, rect.Min + (trimmed.Max + corner) * scale);
        if (part is { } kept) DrawClipped(sprite, shown, new RectF(rect.Min + kept.Min * rect.Size, rect.Min + kept.Max * rect.Size),
            toPixels, tint);
        else Stretch(sprite, shown, toPixels, tint);
    }

    /// <summary>Stretches a picture over a box but keeps its borders.</summary>
    /// <param name="borderScale">Size of the borders, when the box is not measured in pixels of the drawing.</param>
    /// <param name="part">Shows only this part of the result, from 0 to 1.</param>
    public void DrawNineSlice(Sprite sprite, RectF rect, in Matrix3x2 toPixels, Color tint, float borderScale = 1, RectF? part = null)
    {
        var border = sprite.Border;
        if (border == default)
        {
            DrawSprite(sprite, rect, toPixels, tint, part);
            return;
        }
        if (SpriteCache != null && part == null && tint.A * Opacity > 0
            && SpriteCache.Draw(this, sprite, rect, toPixels, tint.Fade(Opacity), sliced: true, borderScale)) return;
        // A box smaller than its borders squeezes them.
        var squeeze = borderScale * MathF.Min(1, MathF.Min(
            rect.Width / MathF.Max(1e-3f, (border.X + border.Z) * borderScale),
            rect.Height / MathF.Max(1e-3f, (border.Y + border.W) * borderScale)));
        Span<float> x = [rect.Min.X, rect.Min.X + border.X * squeeze, rect.Max.X - border.Z * squeeze, rect.Max.X];
        Span<float> y = [rect.Max.Y, rect.Max.Y - border.Y * squeeze, rect.Min.Y + border.W * squeeze, rect.Min.Y];
        if (toPixels is { M12: 0, M21: 0 })
        {
            // A pixel whose middle lies right on the edge of two pieces may belong to neither: a seam.
            if (border.X > 0) x[1] = BetweenPixels(x[1], toPixels.M11, toPixels.M31);
            if (border.Z > 0) x[2] = BetweenPixels(x[2], toPixels.M11, toPixels.M31);
            if (border.Y > 0) y[1] = BetweenPixels(y[1], toPixels.M22, toPixels.M32);
            if (border.W > 0) y[2] = BetweenPixels(y[2], toPixels.M22, toPixels.M32);
        }
        var end = new Vector2(sprite.Size.X - border.Z, sprite.Size.Y - border.W);
        Span<float> left = [0, border.X, end.X];
        Span<float> right = [border.X, border.X + NeededLength(end.X - border.X, (x[2] - x[1]) / squeeze), sprite.Size.X];
        Span<float> top = [0, border.Y, end.Y];
        Span<float> bottom = [border.Y, border.Y + NeededLength(end.Y - border.Y, (y[1] - y[2]) / squeeze), sprite.Size.Y];
        var kept = part is { } p ? new RectF(rect.Min + p.Min * rect.Size, rect.Min + p.Max * rect.Size) : rect;
        for (var row = 0; row < 3; row++)
        {
            for (var column = 0; column < 3; column++)
            {
                var from = new Vector2(left[column], top[row]);
                var to = new Vector2(right[column], bottom[row]);
                Slice(sprite, from, to, new RectF(new Vector2(x[column], y[row + 1]), new Vector2(x[column + 1], y[row])),
                    kept, toPixels, tint);
            }
        }
    }

    /// <summary>Fills a box with one colour.</summary>
    public void FillRect(RectF rect, in Matrix3x2 toPixels, Color color)
    {
        color = color.Fade(Opacity);
        if (color.A <= 0) return;
        if (toPixels is { M12: 0, M21: 0 } && rect.Transform(toPixels) is var shown && shown.Width * shown.Height > LargeFill)
        {
            // The batch asks every pixel for its colour: over a whole screen that is slow without a graphics card.
            _paint.Color = color.Packed;
            Canvas.DrawRect(shown.Min.X, Size.Y - shown.Max.Y, shown.Width, shown.Height, _paint);
            return;
        }
        _batch.Add(null, default, Vector2.Transform(new Vector2(rect.Min.X, rect.Max.Y), toPixels), Vector2.Transform(rect.Max, toPixels),
            Vector2.Transform(rect.Min, toPixels), Vector2.Transform(new Vector2(rect.Max.X, rect.Min.Y), toPixels), color.Packed);
    }

    /// <summary>Stretches a texture over a box. A texture without a picture yet draws nothing.</summary>
    public void DrawTexture(Texture texture, RectF rect, in Matrix3x2 toPixels, Color tint)
    {
        if (texture.Image is not { } image) return;
        var isExact = toPixels.IsIdentity && rect.Size == new Vector2(texture.Width, texture.Height);
        if (isExact && tint == Color.White && Pixels != null && image.PeekPixels(_peeked) && PixelBrush.PixelBuffer.Of(_peeked) is { } whole
            && CopyPixels(whole, (int)rect.Min.X, (int)(Size.Y - rect.Max.Y), Opacity))
        {
            GC.KeepAlive(image);
            return;
        }
        var canvas = OpenCanvas(toPixels, new Vector2(rect.Min.X, rect.Max.Y));
        _paint.Color = SKColors.White.WithAlpha((byte)(Math.Clamp(tint.A * Opacity, 0, 1) * 255));
        if (tint with { A = 1 } != Color.White)
            _paint.ColorFilter = SKColorFilter.CreateBlendMode((tint with { A = 1 }).Packed, SKBlendMode.Modulate);
        canvas.DrawImage(image, new SKRect(0, 0, rect.Width, rect.Height), isExact
            ? SKSamplingOptions.Default : VertexBatch.Sampling, _paint);
        _paint.ColorFilter = null;
        CloseCanvas();
    }

    /// <summary>Puts finished pixels on the surface, or returns false when only the canvas can do it.</summary>
    /// <param name="left">Where they begin, from the top left.</param>
    internal bool CopyPixels(in PixelBrush.PixelBuffer source, int left, int top, float opacity)
    {
        if (opacity < 1 || Pixels is not { } pixels || !Canvas.IsClipRect) return false;
        PixelBrush.Draw(source, pixels, left, top, _canvas!.DeviceClipBounds);
        return true;
    }

    /// <summary>Draws something large on several threads, each in a part of its own, where there is no graphics card to do it at
    /// once.</summary>
    /// <param name="canvas">The surface's own, as <see cref="OpenCanvas"/> has given it.</param>
    /// <param name="draw">Changes nothing but the canvas that it gets.</param>
    internal void DrawInParallel(SKCanvas canvas, Action<SKCanvas> draw)
    {
        var (area, parts) = (canvas.DeviceClipBounds, Math.Min(MaxThreads, Environment.ProcessorCount));
        if (parts == 1 || Pixels is not { } pixels || area.Width * area.Height < LargeFill || !canvas.IsClipRect)
        {
            draw(canvas);
            return;
        }
        var matrix = canvas.TotalMatrix;
        var info = new SKImageInfo(pixels.Width, pixels.Height, SKColorType.Bgra8888, SKAlphaType.Premul);
        Parallel.For(0, parts, i =>
        {
            using var surface = SKSurface.Create(info, pixels.Address, pixels.Stride * 4);
            var own = surface.Canvas;
            own.ClipRect(SKRect.Create(
                area.Left, area.Top + area.Height * i / parts, area.Width, area.Height * (i + 1) / parts - area.Height * i / parts));
            own.SetMatrix(matrix);
            draw(own);
        });
    }

    /// <summary>Gives the canvas with its origin on a point and y downwards from there, for text in a rectangle. <see cref="CloseCanvas"/>
    /// ends it.</summary>
    public SKCanvas OpenCanvas(in Matrix3x2 toPixels, Vector2 topLeft)
    {
        var canvas = Canvas;
        canvas.Save();
        var origin = Vector2.Transform(topLeft, toPixels);
        canvas.Concat(new SKMatrix(toPixels.M11, -toPixels.M21, origin.X, -toPixels.M12, toPixels.M22, Size.Y - origin.Y, 0, 0, 1));
        return canvas;
    }

    public void CloseCanvas() => _canvas!.Restore();

    /// <summary>What follows comes to the surface as one, with <see cref="CloseLayer"/>.</summary>
    internal SKCanvas OpenLayer()
    {
        var canvas = Canvas;
        canvas.SaveLayer();
        _layers++;
        return canvas;
    }

    internal void CloseLayer()
    {
        Canvas.Restore();
        _layers--;
    }

    /// <summary>Draws only within a box, and within what was clipped before, until <see cref="PopClip"/>.</summary>
    public void PushClip(RectF rect, in Matrix3x2 toPixels)
    {
        _clips.Push(Clip);
        var canvas = OpenCanvas(toPixels, new Vector2(rect.Min.X, rect.Max.Y));
        var upright = toPixels is { M12: 0, M21: 0 };
        canvas.ClipRect(new SKRect(0, 0, rect.Width, rect.Height), SKClipOperation.Intersect, !upright);
        canvas.SetMatrix(SKMatrix.Identity);
        var inner = rect.Transform(toPixels);
        Clip = new RectF(Vector2.Max(Clip.Min, inner.Min), Vector2.Max(Vector2.Max(Clip.Min, inner.Min), Vector2.Min(Clip.Max, inner.Max)));
    }

    public void PopClip()
    {
        Flush();
        _canvas!.Restore();
        Clip = _clips.Pop();
    }

    /// <summary>Multiplies the opacity of everything until <see cref="PopOpacity"/>.</summary>
    public void PushOpacity(float opacity)
    {
        _opacities.Push(Opacity);
        Opacity *= opacity;
    }

    public void PopOpacity() => Opacity = _opacities.Pop();

    /// <summary>Hands over what is waiting. Needed only before drawing on a canvas that was kept.</summary>
    public void Flush()
    {
        if (_canvas != null) _batch.Flush();
    }

    internal void Begin(SKCanvas canvas, int width, int height)
    {
        _canvas = canvas;
        _pixels = FramePainter.IsSoftwareRendering && canvas.Surface?.PeekPixels(_peeked) == true ? PixelBrush.PixelBuffer.Of(_peeked)
            : null;
        _layers = 0;
        Frame++;
        Size = new Vector2(width, height);
        Clip = new RectF(Vector2.Zero, Size);
        Opacity = 1;
        _opacities.Clear();
        _clips.Clear();
        _batch.Begin(canvas, height);
    }

    internal void End()
    {
        Flush();
        _canvas = null;
        _pixels = null;
    }

    /// <summary>The part of a world that is not clipped away.</summary>
    internal RectF VisibleThrough(in Matrix3x2 worldToPixels) =>
        Matrix3x2.Invert(worldToPixels, out var back) ? Clip.Transform(back) : default;

    /// <summary>The picture on a page of its own, which takes less than the whole one. Null while that is on its way, and where copies of
    /// pictures are of no use.</summary>
    internal Sprite? ExtractSprite(Sprite sprite) =>
        sprite.Page is { UploadsSingleSprites: true } ? FramePainter.ExtractSprite(sprite) : SpriteCache?.Cut(sprite);

    /// <summary>Stretches what is left of a drawing without its empty margins over a box.</summary>
    internal void Stretch(Sprite sprite, RectF rect, in Matrix3x2 toPixels, Color tint)
    {
        if (sprite.Page == null || tint.A * Opacity <= 0) return;
        if (SpriteCache?.Draw(this, sprite, rect, toPixels, tint.Fade(Opacity), sliced: false) == true) return;
        if (FramePainter.GpuContext != null && IsSqueezed(sprite.Region, rect, toPixels)) DrawApart(sprite, rect, toPixels, tint);
        else Quad(sprite, rect, sprite.Region, toPixels, tint);
    }

    /// <summary>How much of a middle piece is drawn. A short one looks the same all along, and a graphics card would blur the whole one
    /// when it is squeezed. What is nearly as long stays whole, as there may be a sky in it.</summary>
    /// <param name="fitting">As much as there is room for.</param>
    private static float NeededLength(float whole, float fitting) =>
        fitting < whole * MinWhole && whole - fitting > MinCut ? fitting : whole;

    private static float BetweenPixels(float at, float scale, float shift) =>
        scale == 0 ? at : (MathF.Round(at * scale + shift) - shift) / scale;

    /// <summary>Whether a picture is at most half as large along one side as along the other, and large enough there to be seen.</summary>
    private static bool IsSqueezed(SKRect region, RectF rect, in Matrix3x2 toPixels)
    {
        var across = new Vector2(toPixels.M11, toPixels.M12).Length() * rect.Width / region.Width;
        var up = new Vector2(toPixels.M21, toPixels.M22).Length() * rect.Height / region.Height;
        return MathF.Max(across, up) > MinClear && MathF.Min(across, up) < MathF.Min(1, MathF.Max(across, up)) / 2;
    }

    /// <summary>A graphics card takes the prepared size for the shorter side, and blurs the longer one: here it gets none.</summary>
    private void DrawApart(Sprite sprite, RectF rect, in Matrix3x2 toPixels, Color tint)
    {
        if (sprite.Page is { UploadsSingleSprites: true }) sprite = ExtractSprite(sprite) ?? sprite;
        if (sprite.Page is not { Image: { } image } page) return;
        var canvas = OpenCanvas(toPixels, new Vector2(rect.Min.X, rect.Max.Y));
        TintFilters.Apply(_paint, tint.Fade(Opacity));
        canvas.DrawImage(image, page.ToImageRegion(sprite.Region), new SKRect(0, 0, rect.Width, rect.Height), _unprepared, _paint);
        _paint.ColorFilter = null;
        CloseCanvas();
    }

    /// <summary>Draws the piece between two points of the drawing, from its top left, into a box.</summary>
    private void Slice(Sprite sprite, Vector2 from, Vector2 to, RectF rect, RectF kept, in Matrix3x2 toPixels, Color tint)
    {
        // The page holds the trimmed drawing only: what was trimmed away is empty.
        var inkFrom = Vector2.Max(from, sprite.TrimOffset);
        var inkTo = Vector2.Min(to, sprite.TrimOffset + sprite.TrimmedSize);
        if (inkTo.X <= inkFrom.X || inkTo.Y <= inkFrom.Y) return;
        var scale = rect.Size / (to - from);
        var shown = new RectF(
            new Vector2(rect.Min.X + (inkFrom.X - from.X) * scale.X, rect.Max.Y - (inkTo.Y - from.Y) * scale.Y),
            new Vector2(rect.Min.X + (inkTo.X - from.X) * scale.X, rect.Max.Y - (inkFrom.Y - from.Y) * scale.Y));
        var (a, b) = ((inkFrom - sprite.TrimOffset) * sprite.BakeScale, (inkTo - sprite.TrimOffset) * sprite.BakeScale);
        var region = sprite.Region;
        DrawClipped(sprite, shown, kept, toPixels, tint,
            new SKRect(region.Left + a.X, region.Top + a.Y, region.Left + b.X, region.Top + b.Y));
    }

    private void DrawClipped(Sprite sprite, RectF shown, RectF kept, in Matrix3x2 toPixels, Color tint, SKRect? from = null)
    {
        var region = from ?? sprite.Region;
        var min = Vector2.Max(shown.Min, kept.Min);
        var max = Vector2.Min(shown.Max, kept.Max);
        if (max.X <= min.X || max.Y <= min.Y) return;
        var (across, down) = (region.Width / shown.Width, region.Height / shown.Height);
        var cut = new SKRect(region.Left + (min.X - shown.Min.X) * across, region.Top + (shown.Max.Y - max.Y) * down,
            region.Left + (max.X - shown.Min.X) * across, region.Top + (shown.Max.Y - min.Y) * down);
        Quad(sprite, new RectF(min, max), cut, toPixels, tint);
    }

    private void Quad(Sprite sprite, RectF rect, SKRect region, in Matrix3x2 toPixels, Color tint)
    {
        if (sprite.Page is not { } page) return;
        tint = tint.Fade(Opacity);
        if (tint.A <= 0) return;
        if ((page.IsPacked || page.UploadsSingleSprites) && ExtractSprite(sprite) is { } alone)
        {
            var (whole, part) = (sprite.Region, alone.Region);
            var scale = part.Width / whole.Width;
            region = new SKRect(
                part.Left + (region.Left - whole.Left) * scale, part.Top + (region.Top - whole.Top) * scale,
                part.Left + (region.Right - whole.Left) * scale, part.Top + (region.Bottom - whole.Top) * scale);
            page = alone.Page!;
        }
        if (FramePainter.IsSoftwareRendering && toPixels is { M11: > 0, M12: 0, M21: 0, M22: > 0 } && tint with { A = 1 } == Color.White
            && rect.Transform(toPixels) is var shown && shown.Width * shown.Height > LargePiece)
        {
            DrawUpright(page, region, shown, tint.A);
            return;
        }
        // The four corners follow from one and the two edges.
        var origin = Vector2.Transform(rect.Min, toPixels);
        var right = new Vector2(toPixels.M11, toPixels.M12) * rect.Width;
        var up = new Vector2(toPixels.M21, toPixels.M22) * rect.Height;
        _batch.Add(page, region, origin + up, origin + right + up, origin, origin + right, tint.Packed);
    }

    /// <summary>In a call of its own: the drawing library is three times as fast with what is neither turned nor tinted.</summary>
    private void DrawUpright(AtlasPage page, SKRect region, RectF shown, float opacity)
    {
        if (page.Image is not { } image) return;
        // Skies and rooms are often shown at a third of their size: their lines would be jagged without a prepared one.
        var (sampling, paint) = page.HasSingleSprite ? (VertexBatch.Sampling, _paint) : (_unprepared, _piecePaint);
        paint.Color = SKColors.White.WithAlpha(Color.ToByte(opacity));
        var place = new SKRect(shown.Min.X, Size.Y - shown.Max.Y, shown.Max.X, Size.Y - shown.Min.Y);
        Canvas.DrawImage(image, page.ToImageRegion(region), place, sampling, paint);
    }
}
