using System.Runtime.InteropServices;
using SkiaSharp;

namespace Fernhallow.Engine;

/// <summary>
/// Makes drawing fast without a graphics card. What looked the same in the frame before is kept as it lies on the screen, pixel for pixel,
/// and only copied from then on. What moves, turns or grows is drawn from a copy of about the right size.
/// </summary>
internal sealed class Stamps
{
    /// <summary>After so many prepared pixels, what rests is kept in one of the next frames: else the end of a zoom, or a window that has
    /// come, would stop the game for a moment.</summary>
    private const int MostKept = 400_000;

    /// <summary>The same for what moves.</summary>
    private const int MostCopied = 3_000_000;

    private const int LargestSide = 2048;
    private const int LargePicture = 300_000;
    private const float MostEnlarged = 1.5f;
    private const int FramesAlike = 3;
    private const int FramesKept = 90;

    /// <summary>What moves again soon finds its own. Kept for longer, those of all windows of a walk through the menu would lie in memory
    /// together.</summary>
    private const int CopiesKept = 150;

    private const int Sweep = 30;

    private static readonly SKSamplingOptions _smooth = new(SKFilterMode.Linear);

    private readonly Dictionary<Key, Stamp> _stamps = [];
    private readonly List<Key> _old = [];
    private readonly Dictionary<Picture, Cutting> _cuttings = [];
    private readonly (int Look, int Frame, int Times)[] _seen = new (int, int, int)[16384];
    private Painter _painter = new();
    private readonly SKPaint _paint = new();
    private int _frame = 1;
    private int _prepared;
    private int _changes;

    /// <summary>A look on the screen. A copy that is only of about the right size has its step in the place of the fraction of a
    /// pixel.</summary>
    private readonly record struct Key(Picture Picture, Vector4 Edges, Vector2 Size, int Place, uint Color)
    {
        public override int GetHashCode()
        {
            var edges = HashCode.Combine(Edges.X, Edges.Y, Edges.Z, Edges.W);
            return HashCode.Combine(
                System.Runtime.CompilerServices.RuntimeHelpers.GetHashCode(Picture), edges, Size.X, Size.Y, Place, Color);
        }
    }

    private sealed class Stamp(SKImage image)
    {
        internal SKImage Image { get; } = image;
        internal PixelBrush.Pixels? Pixels { get; init; }
        internal int Used { get; set; }
    }

    private sealed class Cutting(Picture picture)
    {
        internal Picture Picture { get; } = picture;
        internal int Used { get; set; }
    }

    /// <summary>Forgets everything.</summary>
    internal void Clear()
    {
        foreach (var cutting in _cuttings.Values) cutting.Picture.Page!.Release();
        _cuttings.Clear();
        foreach (var stamp in _stamps.Values) stamp.Image.Dispose();
        _stamps.Clear();
        Array.Clear(_seen);
        _painter = new Painter(); // it remembers what it drew last
        (_frame, _prepared) = (1, 0);
    }

    internal void NextFrame()
    {
        if (_changes != AtlasPage.Changes) Clear();
        _changes = AtlasPage.Changes;
        _frame++;
        _prepared = 0;
        if (_frame % Sweep != 0) return;
        foreach (var (key, stamp) in _stamps)
        {
            if (_frame - stamp.Used > (key.Place < 0 ? CopiesKept : FramesKept)) _old.Add(key);
        }
        foreach (var key in _old)
        {
            _stamps.Remove(key, out var stamp);
            stamp!.Image.Dispose();
        }
        _old.Clear();
        foreach (var (picture, cutting) in _cuttings)
        {
            if (_frame - cutting.Used <= FramesKept) continue;
            _cuttings.Remove(picture); // which a dictionary allows while it is read
            cutting.Picture.Page!.Release();
        }
    }

    /// <summary>The picture on a page of its own, as long as it is needed, so that nobody needs the whole of a large one. Null while that
    /// is on its way.</summary>
    internal Picture? Cut(Picture picture)
    {
        if (picture.Page is { IsOnePicture: true } own) return own.Image == null ? null : picture;
        picture.Page?.StayInUse(); // this may go before it, and is then cut out anew
        if (!_cuttings.TryGetValue(picture, out var cutting))
        {
            if (picture.Alone() is not { } alone) return null;
            _cuttings[picture] = cutting = new Cutting(alone);
        }
        cutting.Used = _frame;
        return cutting.Picture;
    }

    /// <summary>Draws a picture over a box, or returns false when it must be drawn the long way.</summary>
    /// <param name="sliced">Its borders are kept, so that it can't be drawn from a smaller copy.</param>
    internal bool Draw(Painter painter, Picture picture, Box box, in Matrix3x2 toPixels, Color tint, bool sliced, float borderScale = 1)
    {
        var shown = box.Through(toPixels);
        var min = new Vector2(MathF.Floor(shown.Min.X), MathF.Floor(shown.Min.Y));
        var size = new Vector2(MathF.Ceiling(shown.Max.X), MathF.Ceiling(shown.Max.Y)) - min;
        if (size.X < 1 || size.Y < 1) return false;
        if (shown.Max.X <= 0 || shown.Max.Y <= 0 || shown.Min.X >= painter.Size.X || shown.Min.Y >= painter.Size.Y) return true;
        picture.Page?.StayInUse(); // as soon as it moves or grows, another copy is made there

        var color = (tint with { A = 1 }).Packed;
        var fraction = (shown.Min - min) * 8;
        var edges = new Vector4(toPixels.M11, toPixels.M12, toPixels.M21, toPixels.M22);
        var key = new Key(picture, edges, sliced ? box.Size * borderScale : box.Size, (int)fraction.X * 8 + (int)fraction.Y, color);
        if (Find(key) is not { } stamp
            && (stamp = WasThere(key) ? Press(key, box, toPixels, min, size, sliced, borderScale) : null) == null)
        {
            return !sliced && DrawCopy(painter, picture, box, toPixels, tint, color);
        }
        var top = painter.Size.Y - min.Y - size.Y;
        if (stamp.Pixels is { } pressed && painter.Lay(pressed, (int)min.X, (int)top, tint.A)) return true;
        Tints.Put(_paint, Color.White with { A = tint.A });
        painter.Canvas.DrawImage(stamp.Image, min.X, top, SKSamplingOptions.Default, _paint);
        return true;
    }

    /// <summary>What moves: from a copy that is at most half as large again as it is needed.</summary>
    private bool DrawCopy(Painter painter, Picture picture, Box box, in Matrix3x2 toPixels, Color tint, uint color)
    {
        var right = new Vector2(toPixels.M11, toPixels.M12) * box.Width;
        var up = new Vector2(toPixels.M21, toPixels.M22) * box.Height;
        var region = picture.Region;
        var needed = MathF.Max(right.Length() / region.Width, up.Length() / region.Height);
        if (needed > MostEnlarged && !Surrounds(box, painter, toPixels, box.Width / region.Width)) return false; // its edge would be soft
        // It is drawn quickly as it is, and its copy would take up to eight megabytes of new memory within one frame.
        if (right.X * up.Y > LargePicture && right.Y == 0 && up.X == 0 && color == uint.MaxValue) return false;
        var step = needed >= 1 ? 0 : (int)(-2 * MathF.Log2(MathF.Max(needed, 1e-3f)));
        var (stamp, rest) = (Copy(picture, step, color), Color.White with { A = tint.A });
        if (stamp == null && color != uint.MaxValue) (stamp, rest) = (Copy(picture, step, uint.MaxValue), tint); // a light that changes
        if (stamp == null) return false;
        var canvas = painter.Canvas;
        var (across, down) = (right / (stamp.Image.Width - 2), -up / (stamp.Image.Height - 2));
        var corner = Vector2.Transform(new Vector2(box.Min.X, box.Max.Y), toPixels) - across - down;
        if (painter.Pixels is { } pixels && stamp.Pixels is { } copy && canvas.IsClipRect)
        {
            var place = new Matrix3x2(across.X, -across.Y, down.X, -down.Y, corner.X, painter.Size.Y - corner.Y);
            PixelBrush.Draw(copy, pixels, place, canvas.DeviceClipBounds, rest);
            return true;
        }
        Tints.Put(_paint, rest);
        canvas.SetMatrix(new SKMatrix(across.X, down.X, corner.X, -across.Y, -down.Y, painter.Size.Y - corner.Y, 0, 0, 1));
        canvas.DrawImage(stamp.Image, 0, 0, _smooth, _paint);
        canvas.SetMatrix(SKMatrix.Identity);
        return true;
    }

    /// <summary>Whether a picture's edge lies beyond all that is seen, and at least so far beyond.</summary>
    private static bool Surrounds(Box picture, Painter painter, in Matrix3x2 toPixels, float distance)
    {
        var seen = painter.VisibleThrough(toPixels);
        return picture.Contains(seen.Min - new Vector2(distance)) && picture.Contains(seen.Max + new Vector2(distance));
    }

    /// <summary>The trimmed picture, each step smaller by the root of two, with an empty pixel around it for soft edges.</summary>
    private Stamp? Copy(Picture picture, int step, uint color)
    {
        var key = new Key(picture, default, default, -1 - step, color);
        if (Find(key) is { } found) return found;
        // In the colour of a light that changes it would be a new one in each frame.
        if (color != uint.MaxValue && !WasThere(key)) return null;
        var scale = MathF.Pow(2, -step / 2f);
        var size = new Vector2(
            MathF.Max(1, MathF.Ceiling(picture.Region.Width * scale)), MathF.Max(1, MathF.Ceiling(picture.Region.Height * scale)));
        // Drawing it the long way would need the whole page.
        if (_prepared > MostCopied && picture.Page is not { IsPacked: true }) return null;
        var place = Matrix3x2.CreateScale(size / picture.Trimmed.Size);
        place.Translation = Vector2.One - picture.Trimmed.Min * size / picture.Trimmed.Size;
        return Keep(key, picture, picture.Trimmed, place, size + new Vector2(2), false, 1);
    }

    private Stamp? Press(Key key, Box box, Matrix3x2 toPixels, Vector2 min, Vector2 size, bool sliced, float borderScale)
    {
        if (_prepared > MostKept || size.X > LargestSide || size.Y > LargestSide) return null;
        toPixels.Translation -= min;
        return Keep(key, key.Picture, box, toPixels, size, sliced, borderScale);
    }

    private Stamp? Keep(Key key, Picture picture, Box box, in Matrix3x2 toPixels, Vector2 size, bool sliced, float borderScale)
    {
        if (Cut(picture) is not { } alone) return null;
        _prepared += (int)(size.X * size.Y);
        using var pixels = new SKBitmap(); // a surface would leave five times as much garbage
        if (!pixels.TryAllocPixels(FramePainter.InMemory((int)size.X, (int)size.Y), SKBitmapAllocFlags.ZeroPixels)) return null;
        using var canvas = new SKCanvas(pixels);
        _painter.Begin(canvas, pixels.Width, pixels.Height);
        if (sliced) _painter.NineSlice(alone, box, toPixels, Color.White, borderScale);
        else _painter.Stretch(alone, box, toPixels, Color.White);
        _painter.End();
        // Sooner than while it is drawn.
        if (key.Color != uint.MaxValue) PixelBrush.Tint(MemoryMarshal.Cast<byte, uint>(pixels.GetPixelSpan()), key.Color);
        pixels.SetImmutable(); // else the picture would be a copy
        var image = SKImage.FromBitmap(pixels);
        using var own = image.PeekPixels();
        return _stamps[key] = new Stamp(image) { Used = _frame, Pixels = PixelBrush.Pixels.Of(own) };
    }

    private Stamp? Find(Key key)
    {
        if (!_stamps.TryGetValue(key, out var stamp)) return null;
        stamp.Used = _frame;
        return stamp;
    }

    /// <summary>Whether the same has been asked for in several frames, one after another. Notes it for the next one.</summary>
    private bool WasThere(Key key)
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
