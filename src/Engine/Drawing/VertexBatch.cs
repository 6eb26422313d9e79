using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SkiaSharp;

namespace Fernhallow.Engine;

/// <summary>
/// Collects rectangles of one atlas page and draws them in one call. The data of each call is kept until the next frame. If nothing has
/// changed, it is used again, so that a still picture needs no new memory and no copying.
/// </summary>
internal sealed class VertexBatch
{
    private static readonly SKSamplingOptions _nearest = new(SKFilterMode.Linear, SKMipmapMode.Nearest);
    private static readonly SKSamplingOptions _mixed = new(SKFilterMode.Linear, SKMipmapMode.Linear);

    private static readonly ConditionalWeakTable<AtlasPage, SKPaint> _paints = [];

    /// <summary>
    /// Paint for rectangles without an atlas page. It has to be white, because rectangles without colours of their own are drawn in its
    /// colour.
    /// </summary>
    private static readonly SKPaint _plain = new() { Color = SKColors.White };

    private readonly List<Call> _calls = [];
    private SKPoint[] _points = new SKPoint[256];
    private SKPoint[] _from = new SKPoint[256];
    private SKColor[] _colors = new SKColor[256];
    private int _quads;
    private int _nextCall;
    private AtlasPage? _page;
    private bool _splitsColors;
    private uint _tint;
    private SKCanvas _canvas = null!; // set by Begin
    private float _height;

    /// <summary>
    /// Filter for scaled sprites. A graphics card mixes the two mipmaps that fit best. With a single one, the world would suddenly lose a
    /// quarter of its sharpness during a zoom. Without a graphics card, mixing takes twice as long, and the difference isn't visible.
    /// </summary>
    internal static SKSamplingOptions Sampling => FramePainter.GpuContext == null ? _nearest : _mixed;

    /// <summary>Receives all drawn rectangles, with corners counted from the top left. Null if they are not recorded.</summary>
    internal static List<DrawnQuad>? RecordedQuads { get; set; }

    internal void Begin(SKCanvas canvas, float height)
    {
        _canvas = canvas;
        _height = height;
        _splitsColors = FramePainter.IsSoftwareRendering;
        _nextCall = 0;
        _quads = 0;
    }

    /// <summary>Adds a rectangle by its corners, in pixels from the bottom left.</summary>
    /// <param name="page">Atlas page of the sprite. Null for a plain colour.</param>
    internal void Add(
        AtlasPage? page, SKRect region, Vector2 topLeft, Vector2 topRight, Vector2 bottomLeft, Vector2 bottomRight, uint color)
    {
        // Without a graphics card, colours for each corner take four times as long as one colour for the whole call.
        var (tint, corners) = _splitsColors && page != null ? (color, uint.MaxValue) : (uint.MaxValue, color);
        if (_quads > 0 && (_page != page || _tint != tint || _quads == QuadMesh.MaxQuads)) Flush();
        (_page, _tint) = (page, tint);
        var at = _quads * 4;
        if (at == _points.Length) Grow();
        _points[at] = new SKPoint(topLeft.X, _height - topLeft.Y);
        _points[at + 1] = new SKPoint(topRight.X, _height - topRight.Y);
        _points[at + 2] = new SKPoint(bottomLeft.X, _height - bottomLeft.Y);
        _points[at + 3] = new SKPoint(bottomRight.X, _height - bottomRight.Y);
        _from[at] = new SKPoint(region.Left, region.Top);
        _from[at + 1] = new SKPoint(region.Right, region.Top);
        _from[at + 2] = new SKPoint(region.Left, region.Bottom);
        _from[at + 3] = new SKPoint(region.Right, region.Bottom);
        _colors[at] = _colors[at + 1] = _colors[at + 2] = _colors[at + 3] = corners;
        _quads++;
        if (RecordedQuads != null && page != null)
            RecordedQuads.Add(
            new DrawnQuad(_nextCall, page, region, _points[at], _points[at + 1], _points[at + 2], _points[at + 3], color));
    }

    internal void Flush()
    {
        if (_quads == 0) return;
        if (_nextCall == _calls.Count) _calls.Add(new Call());
        var mesh = _calls[_nextCall++].Mesh(
            _points.AsSpan(0, _quads * 4), _from.AsSpan(0, _quads * 4), _colors.AsSpan(0, _quads * 4));
        _quads = 0;
        if (_page == null) mesh.Draw(_canvas, SKBlendMode.Dst, _plain);
        else if (Paint(_page) is { } paint)
        {
            if (_splitsColors) TintFilters.Apply(paint, Color.Unpack(_tint));
            mesh.Draw(_canvas, SKBlendMode.Modulate, paint);
            if (_splitsColors) TintFilters.Apply(paint, Color.White); // removes the tint, because other code uses the same paint
        }
    }

    /// <summary>Returns the paint with the pixels of a page. Null while the page has none.</summary>
    internal static SKPaint? Paint(AtlasPage page)
    {
        if (_paints.TryGetValue(page, out var paint))
        {
            page.MarkUsed();
            return paint;
        }
        if (page.Image is not { } image) return null;
        using var shader = image.ToShader(SKShaderTileMode.Clamp, SKShaderTileMode.Clamp, Sampling, page.Scale);
        paint = new SKPaint { Shader = shader };
        _paints.Add(page, paint);
        return paint;
    }

    /// <summary>Discards the paint of a page, because the pixels of the page have changed or were released.</summary>
    internal static void DiscardPaint(AtlasPage page)
    {
        if (!_paints.TryGetValue(page, out var paint)) return;
        _paints.Remove(page);
        paint.Dispose();
    }

    /// <summary>Discards all paints, because they can't be used on another surface.</summary>
    internal static void ForgetAll()
    {
        foreach (var (_, paint) in _paints) paint.Dispose();
        _paints.Clear();
    }

    private void Grow()
    {
        Array.Resize(ref _points, _points.Length * 2);
        Array.Resize(ref _from, _points.Length);
        Array.Resize(ref _colors, _points.Length);
    }

    /// <summary>Data of one drawing call in the last frame.</summary>
    private sealed class Call
    {
        private readonly QuadMesh _mesh = new();
        private SKPoint[] _points = [];
        private SKPoint[] _from = [];
        private SKColor[] _colors = [];
        private int _count;

        internal QuadMesh Mesh(ReadOnlySpan<SKPoint> points, ReadOnlySpan<SKPoint> from, ReadOnlySpan<SKColor> colors)
        {
            var count = points.Length;
            if (count == _count && AreEqual(points, _points) && AreEqual(from, _from) && AreEqual(colors, _colors)) return _mesh;
            if (count > _points.Length)
            {
                var room = (int)BitOperations.RoundUpToPowerOf2((uint)count);
                (_points, _from, _colors) = (new SKPoint[room], new SKPoint[room], new SKColor[room]);
            }
            points.CopyTo(_points);
            from.CopyTo(_from);
            colors.CopyTo(_colors);
            _count = count;
            // White colours are left out, because multiplying by them changes nothing, but takes a fifth of the drawing time.
            var isTinted = MemoryMarshal.Cast<SKColor, uint>(colors).ContainsAnyExcept(uint.MaxValue);
            _mesh.Set(points, from, isTinted ? colors : []);
            return _mesh;
        }

        /// <summary>Compares the bytes, which is much faster than comparing each value.</summary>
        private static bool AreEqual<T>(ReadOnlySpan<T> now, T[] before) where T : unmanaged =>
            MemoryMarshal.AsBytes(now).SequenceEqual(MemoryMarshal.AsBytes(before.AsSpan(0, now.Length)));
    }
}
