using System.Runtime.InteropServices;
using SkiaSharp;

namespace Fernhallow.Engine;

/// <summary>
/// Rectangles that the drawing library draws in one call. The library's own class would have to be created again for every change, which
/// leaves garbage in each frame with a movement. This class calls the native functions directly and reuses its object.
/// </summary>
internal sealed unsafe partial class QuadMesh : IDisposable
{
    /// <summary>Limited by the indices, which have 16 bits.</summary>
    internal const int MaxQuads = 8192;

    private const string Library = "libSkiaSharp";
    private const int Triangles = 0;

    private static readonly ushort[] _indices = MakeIndices();

    private nint _vertices;

    ~QuadMesh() => Release();

    /// <summary>Replaces all rectangles.</summary>
    /// <param name="points">Four corners for each rectangle: top left, top right, bottom left, bottom right.</param>
    /// <param name="from">Position of each corner in the image.</param>
    /// <param name="colors">Colour of each corner. Empty if all of them are white.</param>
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
        // Otherwise, the garbage collector could free these objects while the native function is still drawing.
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
