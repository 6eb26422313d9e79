using SkiaSharp;

namespace Fernhallow.Engine;

/// <summary>
/// Draws sprites, shapes and, through a canvas, text on a surface. All matrices convert to pixels that are counted from the bottom left
/// corner, with y upwards. Only the surface itself counts from the top. Consecutive sprites of one atlas page are drawn in one call.
/// </summary>
public sealed class Painter
{
    private const float LargeFill = 256 * 256;
    private const int MaxThreads = 8;

    /// <summary>
    /// Smallest length to which the middle of a nine-slice sprite is squeezed, as a fraction of its full length. If there is even less
    /// space, a part of the middle is cut off instead.
    /// </summary>
    private const float MinWhole = 0.7f;

    /// <summary>
    /// Shortest part that is cut off the middle of a nine-slice sprite, in pixels of the drawing. If less would be cut off, the middle is
    /// squeezed instead, so that a highlight in the middle of a button stays.
    /// </summary>
    private const float MinCut = 10;

    /// <summary>Smallest scale at which a sprite may be drawn without mipmaps. At a smaller scale, the sprite would flicker.</summary>
    private const float MinClear = 0.25f;

    /// <summary>
    /// Smallest area, in pixels of the surface, at which a sprite gets a drawing call of its own. For large sprites this is faster. Smaller
    /// sprites are drawn together.
    /// </summary>
    private const float LargePiece = 1000;

    private static readonly SKSamplingOptions _unprepared = new(SKFilterMode.Linear);

    private readonly VertexBatch _batch = new();
    private readonly Stack<float> _opacities = new();
    private readonly Stack<RectF> _clips = new();
    private readonly SKPaint _paint = new() { IsAntialias = true };
    // This paint isn't antialiased, because soft edges would leave gaps between the pieces of a nine-slice sprite.
    private readonly SKPaint _piecePaint = new();
    private readonly SKPixmap _peeked = new();
    private SKCanvas? _canvas;
    private PixelBrush.PixelBuffer? _pixels;
    private int _layers;

    /// <summary>Whether static groups use their <see cref="GroupCache"/> with this painter. True for the painter of the screen.</summary>
    internal bool CachesGroups { get; init; }

    /// <summary>Cache for scaled sprites. Set while the screen is drawn without a graphics card.</summary>
    internal ScaledSpriteCache? SpriteCache { get; set; }

    /// <summary>Number of frames that this painter has drawn.</summary>
    internal int Frame { get; private set; }

    /// <summary>Size of the surface in pixels.</summary>
    public Vector2 Size { get; private set; }

    /// <summary>Opacity of everything that the painter draws. Code that draws on <see cref="Canvas"/> must apply it itself.</summary>
    public float Opacity { get; private set; } = 1;

    /// <summary>Rectangle outside of which nothing is drawn, in pixels.</summary>
    public RectF Clip { get; private set; }

    /// <summary>
    /// Canvas of the surface, for text and shapes. Its pixels are counted from the top left corner, with y downwards. Everything that was
    /// drawn before is below.
    /// </summary>
    public SKCanvas Canvas
    {
        get
        {
            Flush();
            return _canvas ?? throw new InvalidOperationException("The painter has no surface now.");
        }
    }

    /// <summary>
    /// Pixels of the surface, for code that is faster without the canvas. Null on a graphics card, and while a layer is open.
    /// </summary>
    internal PixelBrush.PixelBuffer? Pixels => _layers == 0 ? _pixels : null;

    /// <summary>Draws a sprite with its pivot at the origin. One unit is one pixel of the drawing.</summary>
    public void DrawSprite(Sprite sprite, in Matrix3x2 toPixels, Color tint) => Stretch(sprite, sprite.Trimmed, toPixels, tint);

    /// <summary>Stretches a whole drawing to the size of a rectangle.</summary>
    /// <param name="part">Visible part of the drawing, with coordinates from 0 to 1. Null for all of it.</param>
    public void DrawSprite(Sprite sprite, RectF rect, in Matrix3x2 toPixels, Color tint, RectF? part = null)
    {
        if (sprite.Size.X <= 0 || sprite.Size.Y <= 0) return;
        var scale = rect.Size / sprite.Size;
        var trimmed = sprite.Trimmed;
        var corner = new Vector2(sprite.Pivot.X, sprite.Size.Y - sprite.Pivot.Y); // from the bottom left corner of the drawing to its pivot
        var shown = new RectF(rect.Min + (trimmed.Min + corner) * scale, rect.Min + (trimmed.Max + corner) * scale);
        if (part is { } kept) DrawClipped(sprite, shown, new RectF(rect.Min + kept.Min * rect.Size, rect.Min + kept.Max * rect.Size),
            toPixels, tint);
        else Stretch(sprite, shown, toPixels, tint);
    }

    /// <summary>Stretches a sprite to the size of a rectangle, but keeps the size of its borders (nine-slice).</summary>
    /// <param name="borderScale">Scale of the borders, if the rectangle isn't measured in pixels of the drawing.</param>
    /// <param name="part">Visible part of the result, with coordinates from 0 to 1. Null for all of it.</param>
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
        // If the rectangle is smaller than the borders, they are squeezed.
        var squeeze = borderScale * MathF.Min(1, MathF.Min(
            rect.Width / MathF.Max(1e-3f, (border.X + border.Z) * borderScale),
            rect.Height / MathF.Max(1e-3f, (border.Y + border.W) * borderScale)));
        Span<float> x = [rect.Min.X, rect.Min.X + border.X * squeeze, rect.Max.X - border.Z * squeeze, rect.Max.X];
        Span<float> y = [rect.Max.Y, rect.Max.Y - border.Y * squeeze, rect.Min.Y + border.W * squeeze, rect.Min.Y];
        if (toPixels is { M12: 0, M21: 0 })
        {
            // The edges between two pieces are moved to the edges of pixels. If an edge went exactly through the centre of a pixel, neither
            // piece might fill this pixel.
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

    /// <summary>Fills a rectangle with one colour.</summary>
    public void FillRect(RectF rect, in Matrix3x2 toPixels, Color color)
    {
        color = color.Fade(Opacity);
        if (color.A <= 0) return;
        if (toPixels is { M12: 0, M21: 0 } && rect.Transform(toPixels) is var shown && shown.Width * shown.Height > LargeFill)
        {
            // A large rectangle is drawn without the batch, which looks up the colour of every pixel. Without a graphics card, this would
            // be slow for a whole screen.
            _paint.Color = color.Packed;
            Canvas.DrawRect(shown.Min.X, Size.Y - shown.Max.Y, shown.Width, shown.Height, _paint);
            return;
        }
        _batch.Add(null, default, Vector2.Transform(new Vector2(rect.Min.X, rect.Max.Y), toPixels), Vector2.Transform(rect.Max, toPixels),
            Vector2.Transform(rect.Min, toPixels), Vector2.Transform(new Vector2(rect.Max.X, rect.Min.Y), toPixels), color.Packed);
    }

    /// <summary>Stretches a texture to the size of a rectangle. Draws nothing if the texture has no image yet.</summary>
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

    /// <summary>Copies finished pixels to the surface. Returns false if only the canvas can do this.</summary>
    /// <param name="left">Distance from the left edge of the surface.</param>
    /// <param name="top">Distance from the top edge of the surface.</param>
    internal bool CopyPixels(in PixelBrush.PixelBuffer source, int left, int top, float opacity)
    {
        if (opacity < 1 || Pixels is not { } pixels || !Canvas.IsClipRect) return false;
        PixelBrush.Draw(source, pixels, left, top, _canvas!.DeviceClipBounds);
        return true;
    }

    /// <summary>Draws a large area on several threads, each of which draws a part of it. Without a graphics card, this is faster.</summary>
    /// <param name="canvas">Canvas that <see cref="OpenCanvas"/> has returned.</param>
    /// <param name="draw">Draws the whole area on the canvas that it receives. It must not change anything else.</param>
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

    /// <summary>
    /// Returns the canvas with its origin at a point and y downwards, for text in a rectangle. Call <see cref="CloseCanvas"/> afterwards.
    /// </summary>
    public SKCanvas OpenCanvas(in Matrix3x2 toPixels, Vector2 topLeft)
    {
        var canvas = Canvas;
        canvas.Save();
        var origin = Vector2.Transform(topLeft, toPixels);
        canvas.Concat(new SKMatrix(toPixels.M11, -toPixels.M21, origin.X, -toPixels.M12, toPixels.M22, Size.Y - origin.Y, 0, 0, 1));
        return canvas;
    }

    public void CloseCanvas() => _canvas!.Restore();

    /// <summary>Opens a layer. Everything that is drawn until <see cref="CloseLayer"/> is put on the surface as one image.</summary>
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

    /// <summary>Limits drawing to a rectangle until <see cref="PopClip"/>. Earlier limits still apply.</summary>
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

    /// <summary>Multiplies the opacity of everything that is drawn until <see cref="PopOpacity"/>.</summary>
    public void PushOpacity(float opacity)
    {
        _opacities.Push(Opacity);
        Opacity *= opacity;
    }

    public void PopOpacity() => Opacity = _opacities.Pop();

    /// <summary>
    /// Draws the sprites that were collected for the next drawing call. Only necessary if the caller draws on a canvas that it got earlier.
    /// </summary>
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

    /// <summary>Returns the part of the world that lies inside of the clipping rectangle.</summary>
    internal RectF VisibleThrough(in Matrix3x2 worldToPixels) =>
        Matrix3x2.Invert(worldToPixels, out var back) ? Clip.Transform(back) : default;

    /// <summary>
    /// Returns a copy of a sprite on a page of its own, which is faster than using the whole page. Null while the page is being loaded, and
    /// if a copy has no advantage.
    /// </summary>
    internal Sprite? ExtractSprite(Sprite sprite) =>
        sprite.Page is { UploadsSingleSprites: true } ? FramePainter.ExtractSprite(sprite) : SpriteCache?.Cut(sprite);

    /// <summary>Stretches a drawing without its empty margins to the size of a rectangle.</summary>
    internal void Stretch(Sprite sprite, RectF rect, in Matrix3x2 toPixels, Color tint)
    {
        if (sprite.Page == null || tint.A * Opacity <= 0) return;
        if (SpriteCache?.Draw(this, sprite, rect, toPixels, tint.Fade(Opacity), sliced: false) == true) return;
        if (FramePainter.GpuContext != null && IsSqueezed(sprite.Region, rect, toPixels)) DrawApart(sprite, rect, toPixels, tint);
        else Quad(sprite, rect, sprite.Region, toPixels, tint);
    }

    /// <summary>
    /// Returns how much of the middle of a nine-slice sprite is drawn. Usually this is the whole middle, which is squeezed if necessary. If
    /// there is much less space, the end of the middle is cut off instead, because a graphics card would blur a middle that is squeezed so
    /// much.
    /// </summary>
    /// <param name="fitting">Length for which there is space.</param>
    /// <param name="whole">Full length of the middle.</param>
    private static float NeededLength(float whole, float fitting) =>
        fitting < whole * MinWhole && whole - fitting > MinCut ? fitting : whole;

    private static float BetweenPixels(float at, float scale, float shift) =>
        scale == 0 ? at : (MathF.Round(at * scale + shift) - shift) / scale;

    /// <summary>
    /// Whether a sprite is scaled down at least twice as much along one side as along the other, and is large enough for this to be
    /// visible.
    /// </summary>
    private static bool IsSqueezed(SKRect region, RectF rect, in Matrix3x2 toPixels)
    {
        var across = new Vector2(toPixels.M11, toPixels.M12).Length() * rect.Width / region.Width;
        var up = new Vector2(toPixels.M21, toPixels.M22).Length() * rect.Height / region.Height;
        return MathF.Max(across, up) > MinClear && MathF.Min(across, up) < MathF.Min(1, MathF.Max(across, up)) / 2;
    }

    /// <summary>
    /// Draws a sprite without mipmaps. A graphics card would choose the mipmap for the shorter side, which blurs the longer one.
    /// </summary>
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

    /// <summary>Draws a part of a drawing into a rectangle.</summary>
    /// <param name="from">Top left corner of the part, counted from the top left corner of the drawing.</param>
    /// <param name="to">Bottom right corner of the part, counted in the same way.</param>
    private void Slice(Sprite sprite, Vector2 from, Vector2 to, RectF rect, RectF kept, in Matrix3x2 toPixels, Color tint)
    {
        // Only the part inside the trimmed drawing is drawn, because everything outside of it is empty.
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
        // All four corners can be calculated from one corner and two edges.
        var origin = Vector2.Transform(rect.Min, toPixels);
        var right = new Vector2(toPixels.M11, toPixels.M12) * rect.Width;
        var up = new Vector2(toPixels.M21, toPixels.M22) * rect.Height;
        _batch.Add(page, region, origin + up, origin + right + up, origin, origin + right, tint.Packed);
    }

    /// <summary>
    /// Draws a sprite in a separate call. The drawing library is three times as fast if a sprite is neither rotated nor tinted.
    /// </summary>
    private void DrawUpright(AtlasPage page, SKRect region, RectF shown, float opacity)
    {
        if (page.Image is not { } image) return;
        // Skies and rooms are often shown at a third of their size. Without mipmaps, their lines would be jagged.
        var (sampling, paint) = page.HasSingleSprite ? (VertexBatch.Sampling, _paint) : (_unprepared, _piecePaint);
        paint.Color = SKColors.White.WithAlpha(Color.ToByte(opacity));
        var place = new SKRect(shown.Min.X, Size.Y - shown.Max.Y, shown.Max.X, Size.Y - shown.Min.Y);
        Canvas.DrawImage(image, page.ToImageRegion(region), place, sampling, paint);
    }
}
