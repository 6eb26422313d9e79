using System.Runtime.InteropServices;
using SkiaSharp;

namespace Fernhallow.Engine;

/// <summary>
/// Makes drawing fast without a graphics card. What looked the same in the frame before is kept as it lies on the screen, pixel for pixel,
/// and only copied from then on. What moves, turns or grows is drawn from a copy of about the right size.
/// </summary>
internal sealed class ScaledSpriteCache
{
    /// <summary>After so many prepared pixels, what rests is kept in one of the next frames: else the end of a zoom, or a window that has
    /// come, would stop the game for a moment.</summary>
    private const int MaxKept = 400_000;

    /// <summary>The same for what moves.</summary>
    private const int MaxCopied = 3_000_000;

    private const int LargestSide = 2048;
    private const int LargeSprite = 300_000;
    private const float MaxEnlarged = 1.5f;
    private const int FramesAlike = 3;
    private const int FramesKept = 90;

    /// <summary>What moves again soon finds its own. Kept for longer, those of all windows of a walk through the menu would lie in memory
    /// together.</summary>
    private const int CopiesKept = 150;

    private const int Sweep = 30;

    private static readonly SKSamplingOptions _smooth = new(SKFilterMode.Linear);

    private readonly Dictionary<Key, CachedSprite> _cachedSprites = [];
    private readonly List<Key> _old = [];
    private readonly Dictionary<Sprite, ExtractedSprite> _extractedSprites = [];
    private readonly (int Look, int Frame, int Times)[] _seen = new (int, int, int)[16384];
    private Painter _painter = new();
    private readonly SKPaint _paint = new();
    private int _frame = 1;
    private int _prepared;
    private int _changes;

    /// <summary>A look on the screen. A copy that is only of about the right size has its step in the place of the fraction of a
    /// pixel.</summary>
    private readonly record struct Key(Sprite Sprite, Vector4 Edges, Vector2 Size, int Place, uint Color)
    {
        public override int GetHashCode()
        {
            var edges = HashCode.Combine(Edges.X, Edges.Y, Edges.Z, Edges.W);
            return HashCode.Combine(
                System.Runtime.CompilerServices.RuntimeHelpers.GetHashCode(Sprite), edges, Size.X, Size.Y, Place, Color);
        }
    }

    private sealed class CachedSprite(SKImage image)
    {
        internal SKImage Image { get; } = image;
        internal PixelBrush.PixelBuffer? Pixels { get; init; }
        internal int Used { get; set; }
    }

    private sealed class ExtractedSprite(Sprite sprite)
    {
        internal Sprite Sprite { get; } = sprite;
        internal int Used { get; set; }
    }

    /// <summary>Forgets everything.</summary>
    internal void Clear()
    {
        foreach (var cutting in _extractedSprites.Values) cutting.Sprite.Page!.Release();
        _extractedSprites.Clear();
        foreach (var stamp in _cachedSprites.Values) stamp.Image.Dispose();
        _cachedSprites.Clear();
        Array.Clear(_seen);
        _painter = new Painter(); // it remembers what it drew last
        (_frame, _prepared) = (1, 0);
    }

    internal void NextFrame()
    {
        if (_changes != AtlasPage.PixelVersion) Clear();
        _changes = AtlasPage.PixelVersion;
        _frame++;
        _prepared = 0;
        if (_frame % Sweep != 0) return;
        foreach (var (key, stamp) in _cachedSprites)
        {
            if (_frame - stamp.Used > (key.Place < 0 ? CopiesKept : FramesKept)) _old.Add(key);
        }
        foreach (var key in _old)
        {
            _cachedSprites.Remove(key, out var stamp);
            stamp!.Image.Dispose();
        }
        _old.Clear();
        foreach (var (picture, cutting) in _extractedSprites)
        {
            if (_frame - cutting.Used <= FramesKept) continue;
            _extractedSprites.Remove(picture); // which a dictionary allows while it is read
            cutting.Sprite.Page!.Release();
        }
    }

    /// <summary>The picture on a page of its own, as long as it is needed, so that nobody needs the whole of a large one. Null while that
    /// is on its way.</summary>
    internal Sprite? Cut(Sprite sprite)
    {
        if (sprite.Page is { HasSingleSprite: true } own) return own.Image == null ? null : sprite;
        sprite.Page?.MarkUsed(); // this may go before it, and is then cut out anew
        if (!_extractedSprites.TryGetValue(sprite, out var cutting))
        {
            if (sprite.OnOwnPage() is not { } alone) return null;
            _extractedSprites[sprite] = cutting = new ExtractedSprite(alone);
        }
        cutting.Used = _frame;
        return cutting.Sprite;
    }

    /// <summary>Draws a picture over a box, or returns false when it must be drawn the long way.</summary>
    /// <param name="sliced">Its borders are kept, so that it can't be drawn from a smaller copy.</param>
    internal bool Draw(Painter painter, Sprite sprite, RectF rect, in Matrix3x2 toPixels, Color tint, bool sliced, float borderScale = 1)
    {
        var shown = rect.Transform(toPixels);
        var min = new Vector2(MathF.Floor(shown.Min.X), MathF.Floor(shown.Min.Y));
        var size = new Vector2(MathF.Ceiling(shown.Max.X), MathF.Ceiling(shown.Max.Y)) - min;
        if (size.X < 1 || size.Y < 1) return false;
        if (shown.Max.X <= 0 || shown.Max.Y <= 0 || shown.Min.X >= painter.Size.X || shown.Min.Y >= painter.Size.Y) return true;
        sprite.Page?.MarkUsed(); // as soon as it moves or grows, another copy is made there

        var color = (tint with { A = 1 }).Packed;
        var fraction = (shown.Min - min) * 8;
        var edges = new Vector4(toPixels.M11, toPixels.M12, toPixels.M21, toPixels.M22);
        var key = new Key(sprite, edges, sliced ? rect.Size * borderScale : rect.Size, (int)fraction.X * 8 + (int)fraction.Y, color);
        if (Find(key) is not { } stamp
            && (stamp = WasRecentlyDrawn(key) ? RenderCachedSprite(key, rect, toPixels, min, size, sliced, borderScale) : null) == null)
        {
            return !sliced && ExtractSprite(painter, sprite, rect, toPixels, tint, color);
        }
        var top = painter.Size.Y - min.Y - size.Y;
        if (stamp.Pixels is { } pressed && painter.CopyPixels(pressed, (int)min.X, (int)top, tint.A)) return true;
        TintFilters.Apply(_paint, Color.White with { A = tint.A });
        painter.Canvas.DrawImage(stamp.Image, min.X, top, SKSamplingOptions.Default, _paint);
        return true;
    }

    /// <summary>What moves: from a copy that is at most half as large again as it is needed.</summary>
    private bool ExtractSprite(Painter painter, Sprite sprite, RectF rect, in Matrix3x2 toPixels, Color tint, uint color)
    {
        var right = new Vector2(toPixels.M11, toPixels.M12) * rect.Width;
        var up = new Vector2(toPixels.M21, toPixels.M22) * rect.Height;
        var region = sprite.Region;
        var needed = MathF.Max(right.Length() / region.Width, up.Length() / region.Height);
        if (needed > MaxEnlarged && !Surrounds(rect, painter, toPixels, rect.Width / region.Width)) return false; // its edge would be soft
        // It is drawn quickly as it is, and its copy would take up to eight megabytes of new memory within one frame.
        if (right.X * up.Y > LargeSprite && right.Y == 0 && up.X == 0 && color == uint.MaxValue) return false;
        var step = needed >= 1 ? 0 : (int)(-2 * MathF.Log2(MathF.Max(needed, 1e-3f)));
        var (stamp, rest) = (Copy(sprite, step, color), Color.White with { A = tint.A });
        if (stamp == null && color != uint.MaxValue) (stamp, rest) = (Copy(sprite, step, uint.MaxValue), tint); // a light that changes
        if (stamp == null) return false;
        var canvas = painter.Canvas;
        var (across, down) = (right / (stamp.Image.Width - 2), -up / (stamp.Image.Height - 2));
        var corner = Vector2.Transform(new Vector2(rect.Min.X, rect.Max.Y), toPixels) - across - down;
        if (painter.Pixels is { } pixels && stamp.Pixels is { } copy && canvas.IsClipRect)
        {
            var place = new Matrix3x2(across.X, -across.Y, down.X, -down.Y, corner.X, painter.Size.Y - corner.Y);
            PixelBrush.Draw(copy, pixels, place, canvas.DeviceClipBounds, rest);
            return true;
        }
        TintFilters.Apply(_paint, rest);
        canvas.SetMatrix(new SKMatrix(across.X, down.X, corner.X, -across.Y, -down.Y, painter.Size.Y - corner.Y, 0, 0, 1));
        canvas.DrawImage(stamp.Image, 0, 0, _smooth, _paint);
        canvas.SetMatrix(SKMatrix.Identity);
        return true;
    }

    /// <summary>Whether a picture's edge lies beyond all that is seen, and at least so far beyond.</summary>
    private static bool Surrounds(RectF spriteRect, Painter painter, in Matrix3x2 toPixels, float distance)
    {
        var seen = painter.VisibleThrough(toPixels);
        return spriteRect.Contains(seen.Min - new Vector2(distance)) && spriteRect.Contains(seen.Max + new Vector2(distance));
    }

    /// <summary>The trimmed picture, each step smaller by the root of two, with an empty pixel around it for soft edges.</summary>
    private CachedSprite? Copy(Sprite sprite, int step, uint color)
    {
        var key = new Key(sprite, default, default, -1 - step, color);
        if (Find(key) is { } found) return found;
        // In the colour of a light that changes it would be a new one in each frame.
        if (color != uint.MaxValue && !WasRecentlyDrawn(key)) return null;
        var scale = MathF.Pow(2, -step / 2f);
        var size = new Vector2(
            MathF.Max(1, MathF.Ceiling(sprite.Region.Width * scale)), MathF.Max(1, MathF.Ceiling(sprite.Region.Height * scale)));
        // Drawing it the long way would need the whole page.
        if (_prepared > MaxCopied && sprite.Page is not { IsPacked: true }) return null;
        var place = Matrix3x2.CreateScale(size / sprite.Trimmed.Size);
        place.Translation = Vector2.One - sprite.Trimmed.Min * size / sprite.Trimmed.Size;
        return AddCachedSprite(key, sprite, sprite.Trimmed, place, size + new Vector2(2), false, 1);
    }

    private CachedSprite? RenderCachedSprite(Key key, RectF rect, Matrix3x2 toPixels, Vector2 min, Vector2 size, bool sliced,
    float borderScale)
    {
        if (_prepared > MaxKept || size.X > LargestSide || size.Y > LargestSide) return null;
        toPixels.Translation -= min;
        return AddCachedSprite(key, key.Sprite, rect, toPixels, size, sliced, borderScale);
    }

    private CachedSprite? AddCachedSprite(Key key, Sprite sprite, RectF rect, in Matrix3x2 toPixels, Vector2 size, bool sliced,
    float borderScale)
    {
        if (Cut(sprite) is not { } alone) return null;
        _prepared += (int)(size.X * size.Y);
        using var pixels = new SKBitmap(); // a surface would leave five times as much garbage
        if (!pixels.TryAllocPixels(FramePainter.SoftwareImageInfo((int)size.X, (int)size.Y), SKBitmapAllocFlags.ZeroPixels)) return null;
        using var canvas = new SKCanvas(pixels);
        _painter.Begin(canvas, pixels.Width, pixels.Height);
        if (sliced) _painter.DrawNineSlice(alone, rect, toPixels, Color.White, borderScale);
        else _painter.Stretch(alone, rect, toPixels, Color.White);
        _painter.End();
        // Sooner than while it is drawn.
        if (key.Color != uint.MaxValue) PixelBrush.Tint(MemoryMarshal.Cast<byte, uint>(pixels.GetPixelSpan()), key.Color);
        pixels.SetImmutable(); // else the picture would be a copy
        var image = SKImage.FromBitmap(pixels);
        using var own = image.PeekPixels();
        return _cachedSprites[key] = new CachedSprite(image) { Used = _frame, Pixels = PixelBrush.PixelBuffer.Of(own) };
    }

    private CachedSprite? Find(Key key)
    {
        if (!_cachedSprites.TryGetValue(key, out var stamp)) return null;
        stamp.Used = _frame;
        return stamp;
    }

    /// <summary>Whether the same has been asked for in several frames, one after another. Notes it for the next one.</summary>
    private bool WasRecentlyDrawn(Key key)
    {
        var look = key.GetHashCode();
        var at = look & (_seen.Length - 2);
        // the other place for the same number
        if (_seen[at].Look != look && (_seen[at + 1].Look == look || _seen[at].Frame >= _frame - 1)) at++;
        ref var seen = ref _seen[at];
        if (seen.Look != look || seen.Frame < _frame - 1) seen = (look, _frame, 1);
        else if (seen.Frame < _frame) (seen.Frame, seen.Times) = (_frame, seen.Times + 1);
        return seen.Times >= FramesAlike;
    }
}
