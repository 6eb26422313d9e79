using System.Runtime.InteropServices;
using SkiaSharp;

namespace Fernhallow.Engine;

/// <summary>
/// Rectangles as the drawing library keeps them. Its own class for them is made anew for every change, which is garbage in each frame
/// in which something moves; this one calls the functions below that class and keeps the handle.
/// </summary>
internal sealed unsafe partial class QuadMesh : IDisposable
{
    /// <summary>Indices have 16 bits.</summary>
    internal const int MaxQuads = 8192;

    private const string Library = "libSkiaSharp";
    private const int Triangles = 0;

    private static readonly ushort[] _indices = MakeIndices();

    private nint _vertices;

    ~QuadMesh() => Release();

    /// <summary>Takes the place of what it held before.</summary>
    /// <param name="points">Four for each rectangle: top left, top right, bottom left, bottom right.</param>
    /// <param name="from">Where each point lies in the picture.</param>
    /// <param name="colors">Empty for white ones.</param>
    internal void Set(ReadOnlySpan<SKPoint> points, ReadOnlySpan<SKPoint> from, ReadOnlySpan<SKColor> colors)
    {
        Release();
        fixed (SKPoint* p = points, f = from)
        fixed (SKColor* c = colors)
        fixed (ushort* i = _indices) _vertices = MakeCopy(Triangles, points.Length, p, f, c, points.Length / 4 * 6, i);
    }

    internal void Draw(SKCanvas canvas, SKBlendMode mode, SKPaint paint)
    {
        DrawVertices(canvas.Handle, _vertices, mode, paint.Handle);
        // What nobody needs after this call could else be collected, and freed, while it still draws.
        GC.KeepAlive(canvas);
        GC.KeepAlive(paint);
        GC.KeepAlive(this);
    }

    public void Dispose()
    {
        Release();
        GC.SuppressFinalize(this);
    }

    private void Release()
    {
        if (_vertices != 0) Unref(_vertices);
        _vertices = 0;
    }

    private static ushort[] MakeIndices()
    {
        var indices = new ushort[MaxQuads * 6];
        ReadOnlySpan<byte> corners = [0, 1, 2, 2, 1, 3];
        for (var i = 0; i < indices.Length; i++) indices[i] = (ushort)(i / 6 * 4 + corners[i % 6]);
        return indices;
    }

    [LibraryImport(Library, EntryPoint = "sk_vertices_make_copy")]
    private static partial nint MakeCopy(
        int mode, int count, SKPoint* points, SKPoint* from, SKColor* colors, int indexCount, ushort* indices);

    [LibraryImport(Library, EntryPoint = "sk_vertices_unref")]
    private static partial void Unref(nint vertices);

    [LibraryImport(Library, EntryPoint = "sk_canvas_draw_vertices")]
    private static partial void DrawVertices(nint canvas, nint vertices, SKBlendMode mode, nint paint);
}
