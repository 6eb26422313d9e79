using System.Runtime.InteropServices;
using SkiaSharp;

namespace Fernhallow.Engine;

/// <summary>
/// Compressed pixels, which need about a tenth of the memory. Drawings have large areas with one colour, and atlas pages have empty areas
/// between the drawings. Unpacking a part is as fast as copying it.
/// </summary>
internal sealed unsafe class PackedPixels
{
    private const int ShortestRun = 3;

    /// <summary>
    /// Largest number of pixels that are compressed together. Each line of the image is divided into such pieces, so that a small sprite at
    /// the end of a long line is found immediately.
    /// </summary>
    private const int Piece = 512;

    /// <summary>
    /// Compressed runs of pixels. Each run begins with twice its length, followed by its pixels. If all pixels of the run are equal, the
    /// first number is larger by 1, and only one pixel follows.
    /// </summary>
    private readonly uint[] _words;
    private readonly int[] _pieces;
    private readonly SKImageInfo _info;

    private PackedPixels(SKPixmap pixels)
    {
        _info = pixels.Info;
        _pieces = new int[Height * PiecesOfLine + 1];
        for (var i = 0; i < _pieces.Length - 1; i++) _pieces[i + 1] = _pieces[i] + Pack(PieceOf(pixels, i), default);
        _words = GC.AllocateUninitializedArray<uint>(_pieces[^1]);
        for (var i = 0; i < _pieces.Length - 1; i++) Pack(PieceOf(pixels, i), _words.AsSpan(_pieces[i]));
    }

    internal int Width => _info.Width;

    internal int Height => _info.Height;

    internal long Bytes => _words.Length * sizeof(uint) + _pieces.Length * sizeof(int);

    private int PiecesOfLine => (Width + Piece - 1) / Piece;

    /// <summary>Compresses an image. Returns null if the result isn't much smaller, or if the pixels are not in memory.</summary>
    internal static PackedPixels? Of(SKImage image)
    {
        using var pixels = image.PeekPixels();
        if (pixels is not { BytesPerPixel: sizeof(uint) }) return null;
        var packed = new PackedPixels(pixels);
        return packed.Bytes < image.Info.BytesSize64 / 2 ? packed : null;
    }

    internal uint At(int x, int y)
    {
        uint pixel = 0;
        Unpack(y, x, new Span<uint>(ref pixel));
        return pixel;
    }

    /// <param name="part">Rectangle within the image.</param>
    internal SKImage Cut(SKRectI part)
    {
        using var pixels = new SKBitmap(_info.WithSize(part.Width, part.Height));
        for (var y = 0; y < part.Height; y++)
            Unpack(part.Top + y, part.Left, new Span<uint>((void*)pixels.GetAddress(0, y), part.Width));
        pixels.SetImmutable(); // so that the image shares the pixels instead of copying them
        return SKImage.FromBitmap(pixels);
    }

    private ReadOnlySpan<uint> PieceOf(SKPixmap pixels, int index)
    {
        var (line, from) = (index / PiecesOfLine, index % PiecesOfLine * Piece);
        return new((uint*)(pixels.GetPixels() + line * pixels.RowBytes) + from, Math.Min(Piece, Width - from));
    }

    /// <returns>Number of 32-bit values that the compressed line needs. If the target is empty, the values are counted but not
    /// written.</returns>
    private static int Pack(ReadOnlySpan<uint> line, Span<uint> into)
    {
        var (count, plain) = (0, 0);
        for (var x = 0; x < line.Length;)
        {
            var end = line[x..].IndexOfAnyExcept(line[x]);
            var run = end < 0 ? line.Length - x : end;
            if (run >= ShortestRun)
            {
                count += Put(line.Slice(x - plain, plain), 0, into, count);
                count += Put(line.Slice(x, 1), run, into, count);
                plain = -run;
            }
            x += run;
            plain += run;
        }
        return count + Put(line[^plain..], 0, into, count);
    }

    private static int Put(ReadOnlySpan<uint> pixels, int run, Span<uint> into, int at)
    {
        if (pixels.IsEmpty) return 0;
        if (!into.IsEmpty)
        {
            into[at] = (uint)(run > 0 ? run * 2 + 1 : pixels.Length * 2);
            pixels.CopyTo(into[(at + 1)..]);
        }
        return pixels.Length + 1;
    }

    private void Unpack(int line, int from, Span<uint> into)
    {
        for (var piece = from / Piece; piece * Piece < from + into.Length; piece++)
        {
            var at = line * PiecesOfLine + piece;
            Unpack(_words.AsSpan(_pieces[at].._pieces[at + 1]), piece * Piece - from, into);
        }
    }

    /// <param name="x">Position in the target at which the run begins. Negative if the first pixels of the run are not needed.</param>
    private static void Unpack(ReadOnlySpan<uint> words, int x, Span<uint> into)
    {
        while (!words.IsEmpty && x < into.Length)
        {
            var (length, isRun) = ((int)(words[0] / 2), words[0] % 2 == 1);
            var (first, end) = (Math.Max(x, 0), Math.Min(x + length, into.Length));
            if (first < end)
            {
                if (isRun) into[first..end].Fill(words[1]);
                else words.Slice(1 + first - x, end - first).CopyTo(into[first..]);
            }
            x += length;
            words = words[(isRun ? 2 : length + 1)..];
        }
    }
}
