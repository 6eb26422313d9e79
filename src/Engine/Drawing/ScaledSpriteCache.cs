using System.Runtime.InteropServices;
using SkiaSharp;

namespace Fernhallow.Engine;

/// <summary>
/// Cache that speeds up drawing without a graphics card. A sprite that looked the same in the last frames is stored exactly as it appears
/// on the screen, and only copied from then on. A sprite that moves, rotates or grows is drawn from a copy of about the right size.
/// </summary>
internal sealed class ScaledSpriteCache
{
    /// <summary>
    /// Number of pixels that may be prepared per frame for copies of sprites that don't move. The remaining copies are created in the next
    /// frames. Otherwise, the game would stop for a moment at the end of a zoom, or when a window opens.
    /// </summary>
    private const int MaxKept = 400_000;

    /// <summary>Number of pixels that may be prepared per frame for copies of moving sprites.</summary>
    private const int MaxCopied = 3_000_000;

    /// <summary>
    /// Largest number of pixels in a copy of a sprite that doesn't move. On a larger screen, a copy may have as many pixels as the screen,
    /// because the panel of a window needs almost that many.
    /// </summary>
    private const int LargestKept = 2048 * 2048;

    private const int LargeSprite = 300_000;
    private const float MaxEnlarged = 1.5f;

    /// <summary>Largest number of pixels in an enlarged copy of a moving sprite.</summary>
    private const int LargestEnlarged = 600_000;

    /// <summary>Value of <see cref="Key.Place"/> for a copy of a moving sprite in full size.</summary>
    private const int FullSize = -100;

    /// <summary>Greatest opacity of a pixel, from 0 to 255, that can't be seen at the edge of a sprite.</summary>
    private const int FaintAlpha = 6;

    private const int FramesAlike = 3;
    private const int FramesKept = 90;

    /// <summary>
    /// Number of frames for which an unused copy of a moving sprite is kept. A sprite often moves again soon. With a longer time, the
    /// copies of all windows that the player has opened would be in memory together.
    /// </summary>
    private const int CopiesKept = 150;

    private const int Sweep = 30;

    private static readonly SKSamplingOptions _smooth = new(SKFilterMode.Linear);

    private readonly Dictionary<Key, CachedSprite> _cachedSprites = [];
    private readonly List<Key> _old = [];
    private readonly Dictionary<Sprite, ExtractedSprite> _extractedSprites = [];
    private readonly (int Hash, int Frame, int Times)[] _seen = new (int, int, int)[16384];
    private Painter _painter = new();
    private readonly SKPaint _paint = new();
    private int _frame = 1;
    private int _prepared;
    private int _changes;

    /// <summary>
    /// Appearance of a sprite on the screen. <c>Place</c> is the position of the sprite's corner within a pixel. For a copy of a moving
    /// sprite, <c>Place</c> is always negative and stands for the size of the copy: <see cref="FullSize"/> minus the steps of
    /// <see cref="Copy"/>.
    /// </summary>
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

    internal void Clear()
    {
        foreach (var extracted in _extractedSprites.Values) extracted.Sprite.Page!.Release();
        _extractedSprites.Clear();
        foreach (var cached in _cachedSprites.Values) cached.Image.Dispose();
        _cachedSprites.Clear();
        Array.Clear(_seen);
        _painter = new Painter(); // a new painter, because the old one still holds data of its last frame
        (_frame, _prepared) = (1, 0);
    }

    internal void NextFrame()
    {
        if (_changes != AtlasPage.PixelVersion) Clear();
        _changes = AtlasPage.PixelVersion;
        _frame++;
        _prepared = 0;
        if (_frame % Sweep != 0) return;
        foreach (var (key, cached) in _cachedSprites)
        {
            if (_frame - cached.Used > (key.Place < 0 ? CopiesKept : FramesKept)) _old.Add(key);
        }
        foreach (var key in _old)
        {
            _cachedSprites.Remove(key, out var cached);
            cached!.Image.Dispose();
        }
        _old.Clear();
        foreach (var (picture, extracted) in _extractedSprites)
        {
            if (_frame - extracted.Used <= FramesKept) continue;
            _extractedSprites.Remove(picture); // a dictionary may be changed in this way while it is being enumerated
            extracted.Sprite.Page!.Release();
        }
    }

    /// <summary>
    /// Returns a copy of a sprite on a page of its own, so that a large page isn't needed as a whole. The copy is kept as long as it is
    /// used. Null while the page is being loaded.
    /// </summary>
    internal Sprite? Cut(Sprite sprite)
    {
        if (sprite.Page is { HasSingleSprite: true } own) return own.Image == null ? null : sprite;
        sprite.Page?.MarkUsed(); // keeps the page loaded, because the sprite may have to be extracted from it again
        if (!_extractedSprites.TryGetValue(sprite, out var extracted))
        {
            if (sprite.OnOwnPage() is not { } alone) return null;
            _extractedSprites[sprite] = extracted = new ExtractedSprite(alone);
        }
        extracted.Used = _frame;
        return extracted.Sprite;
    }

    /// <summary>Draws a sprite into a rectangle. Returns false if it must be drawn without the cache.</summary>
    /// <param name="sliced">Whether the borders keep their size. The sprite can't be drawn from a smaller copy then.</param>
    internal bool Draw(Painter painter, Sprite sprite, RectF rect, in Matrix3x2 toPixels, Color tint, bool sliced, float borderScale = 1)
    {
        var shown = rect.Transform(toPixels);
        var min = new Vector2(MathF.Floor(shown.Min.X), MathF.Floor(shown.Min.Y));
        var size = new Vector2(MathF.Ceiling(shown.Max.X), MathF.Ceiling(shown.Max.Y)) - min;
        if (size.X < 1 || size.Y < 1) return false;
        if (shown.Max.X <= 0 || shown.Max.Y <= 0 || shown.Min.X >= painter.Size.X || shown.Min.Y >= painter.Size.Y) return true;
        sprite.Page?.MarkUsed(); // keeps the page loaded, because another copy is needed as soon as the sprite moves or grows

        var color = (tint with { A = 1 }).Packed;
        var fraction = (shown.Min - min) * 8;
        var edges = new Vector4(toPixels.M11, toPixels.M12, toPixels.M21, toPixels.M22);
        var key = new Key(sprite, edges, sliced ? rect.Size * borderScale : rect.Size, (int)fraction.X * 8 + (int)fraction.Y, color);
        if (Find(key) is not { } cached
            && (cached = WasRecentlyDrawn(key) ? RenderCachedSprite(key, rect, toPixels, min, size, sliced, borderScale) : null) == null)
        {
            return !sliced && ExtractSprite(painter, sprite, rect, toPixels, tint, color);
        }
        var top = painter.Size.Y - min.Y - size.Y;
        if (cached.Pixels is { } cachedPixels && painter.CopyPixels(cachedPixels, (int)min.X, (int)top, tint.A)) return true;
        TintFilters.Apply(_paint, Color.White with { A = tint.A });
        painter.Canvas.DrawImage(cached.Image, min.X, top, SKSamplingOptions.Default, _paint);
        return true;
    }

    /// <summary>
    /// Draws a moving sprite from a copy of about the right size. If the edges of the sprite can't be seen, a smaller copy is enough.
    /// </summary>
    private bool ExtractSprite(Painter painter, Sprite sprite, RectF rect, in Matrix3x2 toPixels, Color tint, uint color)
    {
        var right = new Vector2(toPixels.M11, toPixels.M12) * rect.Width;
        var up = new Vector2(toPixels.M21, toPixels.M22) * rect.Height;
        var region = sprite.Region;
        var needed = MathF.Max(right.Length() / region.Width, up.Length() / region.Height);
        var steps = needed is >= 1 and <= MaxEnlarged ? 0 : (int)(-2 * MathF.Log2(MathF.Max(needed, 1e-3f)));
        // A large sprite that is neither rotated nor tinted is drawn quickly without a copy. A copy would need up to 8 MB of new memory
        // within one frame.
        if (right.X * up.Y > LargeSprite && right.Y == 0 && up.X == 0 && color == uint.MaxValue) return false;
        if (steps < 0 && region.Width * region.Height * needed * needed > LargestEnlarged)
        {
            // A copy that is enlarged while it is drawn has blurred edges, so it can only be used if they are not visible.
            if (!Surrounds(rect, painter, toPixels, rect.Width / region.Width) && !FadesOut(sprite)) return false;
            steps = 0;
        }
        var (cached, rest) = (Copy(sprite, steps, color), Color.White with { A = tint.A });
        // While the light is changing its colour, an untinted copy is used, and tinted in each frame.
        if (cached == null && color != uint.MaxValue) (cached, rest) = (Copy(sprite, steps, uint.MaxValue), tint);
        if (cached == null) return false;
        var canvas = painter.Canvas;
        var (across, down) = (right / (cached.Image.Width - 2), -up / (cached.Image.Height - 2));
        var corner = Vector2.Transform(new Vector2(rect.Min.X, rect.Max.Y), toPixels) - across - down;
        if (painter.Pixels is { } pixels && cached.Pixels is { } copy && canvas.IsClipRect)
        {
            var place = new Matrix3x2(across.X, -across.Y, down.X, -down.Y, corner.X, painter.Size.Y - corner.Y);
            PixelBrush.Draw(copy, pixels, place, canvas.DeviceClipBounds, rest);
            return true;
        }
        TintFilters.Apply(_paint, rest);
        canvas.SetMatrix(new SKMatrix(across.X, down.X, corner.X, -across.Y, -down.Y, painter.Size.Y - corner.Y, 0, 0, 1));
        canvas.DrawImage(cached.Image, 0, 0, _smooth, _paint);
        canvas.SetMatrix(SKMatrix.Identity);
        return true;
    }

    /// <summary>Whether a sprite is nearly transparent along its edges, like a glow.</summary>
    private unsafe bool FadesOut(Sprite sprite)
    {
        if (Copy(sprite, 0, uint.MaxValue)?.Pixels is not { } pixels) return false;
        for (var y = 1; y < pixels.Height - 1; y++)
        {
            // all pixels of the first and the last line, and two of each line between them
            var step = y == 1 || y == pixels.Height - 2 ? 1 : Math.Max(1, pixels.Width - 3);
            for (var x = 1; x < pixels.Width - 1; x += step)
            {
                if (pixels.Start[y * pixels.Stride + x] >> 24 > FaintAlpha) return false;
            }
        }
        return true;
    }

    /// <summary>Whether all edges of a sprite lie outside of the visible area, at least by this distance.</summary>
    private static bool Surrounds(RectF spriteRect, Painter painter, in Matrix3x2 toPixels, float distance)
    {
        var seen = painter.VisibleThrough(toPixels);
        return spriteRect.Contains(seen.Min - new Vector2(distance)) && spriteRect.Contains(seen.Max + new Vector2(distance));
    }

    /// <summary>Returns a copy of the trimmed sprite. An empty margin of one pixel gives the copy soft edges.</summary>
    /// <param name="steps">0 for a copy in full size. Each step makes the copy smaller by the square root of two. Negative steps
    /// enlarge the copy.</param>
    private CachedSprite? Copy(Sprite sprite, int steps, uint color)
    {
        var key = new Key(sprite, default, default, FullSize - steps, color);
        if (Find(key) is { } found) return found;
        // No copy is created while the light changes its colour, because a new copy would be necessary in each frame.
        if (color != uint.MaxValue && !WasRecentlyDrawn(key)) return null;
        var scale = MathF.Pow(2, -steps / 2f);
        var size = new Vector2(
            MathF.Max(1, MathF.Ceiling(sprite.Region.Width * scale)), MathF.Max(1, MathF.Ceiling(sprite.Region.Height * scale)));
        // Above the limit, only sprites on compressed pages get a copy. Drawing them without a copy would unpack the whole page.
        if (_prepared > MaxCopied && sprite.Page is not { IsPacked: true }) return null;
        var place = Matrix3x2.CreateScale(size / sprite.Trimmed.Size);
        place.Translation = Vector2.One - sprite.Trimmed.Min * size / sprite.Trimmed.Size;
        return AddCachedSprite(key, sprite, sprite.Trimmed, place, size + new Vector2(2), false, 1);
    }

    private CachedSprite? RenderCachedSprite(Key key, RectF rect, Matrix3x2 toPixels, Vector2 min, Vector2 size, bool sliced,
    float borderScale)
    {
        if (_prepared > MaxKept || size.X * size.Y > MathF.Max(LargestKept, Screen.Width * Screen.Height)) return null;
        toPixels.Translation -= min;
        return AddCachedSprite(key, key.Sprite, rect, toPixels, size, sliced, borderScale);
    }

    private CachedSprite? AddCachedSprite(Key key, Sprite sprite, RectF rect, in Matrix3x2 toPixels, Vector2 size, bool sliced,
    float borderScale)
    {
        if (Cut(sprite) is not { } alone) return null;
        _prepared += (int)(size.X * size.Y);
        using var pixels = new SKBitmap(); // an SKSurface would leave five times as much garbage as a bitmap
        if (!pixels.TryAllocPixels(FramePainter.SoftwareImageInfo((int)size.X, (int)size.Y), SKBitmapAllocFlags.ZeroPixels)) return null;
        using var canvas = new SKCanvas(pixels);
        _painter.Begin(canvas, pixels.Width, pixels.Height);
        if (sliced) _painter.DrawNineSlice(alone, rect, toPixels, Color.White, borderScale);
        else _painter.Stretch(alone, rect, toPixels, Color.White);
        _painter.End();
        // Tinting the finished pixels is faster than drawing with a tint.
        if (key.Color != uint.MaxValue) PixelBrush.Tint(MemoryMarshal.Cast<byte, uint>(pixels.GetPixelSpan()), key.Color);
        pixels.SetImmutable(); // otherwise, the image would be a copy of the pixels
        var image = SKImage.FromBitmap(pixels);
        using var own = image.PeekPixels();
        return _cachedSprites[key] = new CachedSprite(image) { Used = _frame, Pixels = PixelBrush.PixelBuffer.Of(own) };
    }

    private CachedSprite? Find(Key key)
    {
        if (!_cachedSprites.TryGetValue(key, out var cached)) return null;
        cached.Used = _frame;
        return cached;
    }

    /// <summary>Whether a sprite has had the same appearance in several consecutive frames. Also counts the current frame.</summary>
    private bool WasRecentlyDrawn(Key key)
    {
        var hash = key.GetHashCode();
        var at = hash & (_seen.Length - 2);
        // Each hash value has two possible entries. If another value is using the first entry, the second one is taken.
        if (_seen[at].Hash != hash && (_seen[at + 1].Hash == hash || _seen[at].Frame >= _frame - 1)) at++;
        ref var seen = ref _seen[at];
        if (seen.Hash != hash || seen.Frame < _frame - 1) seen = (hash, _frame, 1);
        else if (seen.Frame < _frame) (seen.Frame, seen.Times) = (_frame, seen.Times + 1);
        return seen.Times >= FramesAlike;
    }
}
