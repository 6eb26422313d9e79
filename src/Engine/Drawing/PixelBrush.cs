using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Runtime.Intrinsics;
using System.Runtime.Intrinsics.X86;
using SkiaSharp;

namespace Fernhallow.Engine;

/// <summary>
/// Draws images directly into pixels in memory, several pixels at a time. Many sprites move all the time, such as trees, clouds and
/// figures. The drawing library would need three times as long for each frame.
/// </summary>
internal static unsafe class PixelBrush
{
    private const int One = 1 << 16;
    private const int Row = 4;

    private static readonly Vector256<byte> _pairs = Vector256.Create(
        0, 4, 1, 5, 2, 6, 3, 7, 8, 12, 9, 13, 10, 14, 11, 15, 0, 4, 1, 5, 2, 6, 3, 7, 8, 12, 9, 13, 10, 14, 11, 15).AsByte();

    private static readonly Vector256<byte> _spread = Vector256.Create(
        0, 1, 0, 1, 0, 1, 0, 1, 8, 9, 8, 9, 8, 9, 8, 9, 0, 1, 0, 1, 0, 1, 0, 1, 8, 9, 8, 9, 8, 9, 8, 9).AsByte();

    private static readonly Vector256<byte> _alphas = Vector256.Create(
        6, 7, 6, 7, 6, 7, 6, 7, 14, 15, 14, 15, 14, 15, 14, 15, 6, 7, 6, 7, 6, 7, 6, 7, 14, 15, 14, 15, 14, 15, 14, 15).AsByte();

    private static readonly Vector256<byte> _lowAlphas = Vector256.Create(
        3, 255, 3, 255, 3, 255, 3, 255, 7, 255, 7, 255, 7, 255, 7, 255, 3, 255, 3, 255, 3, 255, 3, 255, 7, 255, 7, 255, 7, 255, 7, 255);

    private static readonly Vector256<byte> _highAlphas = Vector256.Create(
        11, 255, 11, 255, 11, 255, 11, 255, 15, 255, 15, 255, 15, 255, 15, 255,
        11, 255, 11, 255, 11, 255, 11, 255, 15, 255, 15, 255, 15, 255, 15, 255);

    private static readonly Vector256<uint> _opaque = Vector256.Create(0xFF000000);

    /// <summary>
    /// Whether the processor supports the necessary instructions. If not, the drawing library is used. Turned off only to measure the
    /// effect.
    /// </summary>
    internal static bool IsSupported { get; set; } = Avx2.IsSupported;

    /// <summary>Draws an image that is neither rotated nor scaled.</summary>
    /// <param name="x">Position of the top left corner.</param>
    /// <param name="clip">Part of the surface that may change.</param>
    internal static void Draw(in PixelBuffer from, in PixelBuffer to, int x, int y, SKRectI clip)
    {
        var (left, right) = (Math.Max(clip.Left, x), Math.Min(clip.Right, x + from.Width));
        for (var line = Math.Max(clip.Top, y); line < Math.Min(clip.Bottom, y + from.Height); line++)
        {
            var ink = from.Start + (long)(line - y) * from.Stride + left - x;
            var under = to.Start + (long)line * to.Stride + left;
            var count = right - left;
            for (; count >= Vector256<uint>.Count; count -= Vector256<uint>.Count)
            {
                var over = Vector256.Load(ink);
                if ((over & _opaque) == _opaque) over.Store(under);
                else if (over != Vector256<uint>.Zero) BlendOver(over, Vector256.Load(under)).Store(under);
                ink += Vector256<uint>.Count;
                under += Vector256<uint>.Count;
            }
            if (count <= 0) continue;
            var rest = Vector256.LessThan(Vector256<uint>.Indices, Vector256.Create((uint)count));
            Avx2.MaskStore(under, rest, BlendOver(Avx2.MaskLoad(ink, rest), Avx2.MaskLoad(under, rest)));
        }
    }

    /// <summary>Draws an image that is rotated or scaled.</summary>
    /// <param name="from">Image whose outermost pixels are empty.</param>
    /// <param name="transform">Converts pixels of the image to pixels of the surface, both counted from the top left corner.</param>
    /// <param name="clip">Part of the surface that may change.</param>
    internal static void Draw(in PixelBuffer from, in PixelBuffer to, in Matrix3x2 transform, SKRectI clip, Color tint)
    {
        if (!Matrix3x2.Invert(transform, out var back)) return;
        var shown = new RectF(Vector2.Zero, new Vector2(from.Width, from.Height)).Transform(transform);
        var (top, bottom) = (Math.Max(clip.Top, (int)MathF.Floor(shown.Min.Y)), Math.Min(clip.Bottom, (int)MathF.Ceiling(shown.Max.Y)));
        var (left, right) = (Math.Max(clip.Left, (int)MathF.Floor(shown.Min.X)), Math.Min(clip.Right, (int)MathF.Ceiling(shown.Max.X)));
        if (left >= right) return;
        var light = Vector128.Create(tint.B, tint.G, tint.R, 1) * (tint.A * short.MaxValue);
        var strength = Vector128.Narrow(Vector128.ConvertToInt32(light + Vector128.Create(0.5f)), Vector128<int>.Zero).AsUInt64();
        var strengths = Vector256.Create(strength.ToScalar()).AsInt16();
        var (across, down) = ((int)MathF.Round(back.M11 * One), (int)MathF.Round(back.M12 * One));
        var (widest, highest) = ((from.Width - 1) * One - 1, (from.Height - 1) * One - 1);
        var rest = stackalloc uint[Row];
        for (var y = top; y < bottom; y++)
        {
            // The centres of the pixels in the image and on the surface must match.
            var u = (long)Math.Round(((left + 0.5) * back.M11 + (y + 0.5) * back.M21 + back.M31 - 0.5) * One);
            var v = (long)Math.Round(((left + 0.5) * back.M12 + (y + 0.5) * back.M22 + back.M32 - 0.5) * One);
            var (first, last) = (0, right - left - 1);
            ClampSteps(u, across, widest, ref first, ref last);
            ClampSteps(v, down, highest, ref first, ref last);
            if (first > last) continue;
            var line = to.Start + (long)y * to.Stride + left;
            var at = Vector128.Create((int)(u + (long)first * across)) + Vector128.Create(0, across, 2 * across, 3 * across);
            var on = Vector128.Create((int)(v + (long)first * down)) + Vector128.Create(0, down, 2 * down, 3 * down);
            for (; first + Row - 1 <= last; first += Row)
            {
                Blend(from, at, on, strengths, line + first);
                at += Vector128.Create(Row * across);
                on += Vector128.Create(Row * down);
            }
            var left4 = last - first + 1;
            if (left4 <= 0) continue;
            // For positions after the end of the line, an empty corner of the image is read.
            var kept = Vector128.LessThan(Vector128.Create(0, 1, 2, 3), Vector128.Create(left4));
            for (var i = 0; i < left4; i++) rest[i] = line[first + i];
            Blend(from, at & kept, on & kept, strengths, rest);
            for (var i = 0; i < left4; i++) line[first + i] = rest[i];
        }
    }

    /// <summary>Multiplies pixels by an opaque colour. The drawing library needs ten times as long.</summary>
    internal static void Tint(Span<uint> pixels, uint color)
    {
        // converts the colour to the byte order of the platform: on a Mac, a pixel begins with red
        var ordered = (uint)SKPMColor.PreMultiply(color);
        var (light, _) = Vector128.Widen(Vector128.Create(ordered).AsByte());
        var rest = pixels.Length % Vector128<uint>.Count;
        foreach (ref var four in MemoryMarshal.Cast<uint, Vector128<byte>>(pixels)) four = Tint(four, light);
        foreach (ref var one in pixels[^rest..]) one = Tint(Vector128.CreateScalar(one).AsByte(), light).AsUInt32().ToScalar();
    }

    private static Vector128<byte> Tint(Vector128<byte> pixels, Vector128<ushort> light)
    {
        var (low, high) = Vector128.Widen(pixels);
        return Vector128.Narrow(Multiply(low, light), Multiply(high, light));
    }

    /// <summary>Blends eight pixels over eight others.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private static Vector256<uint> BlendOver(Vector256<uint> over, Vector256<uint> under)
    {
        var free = ~over.AsByte();
        var low = Multiply(Avx2.UnpackLow(under.AsByte(), Vector256<byte>.Zero).AsUInt16(), Avx2.Shuffle(free, _lowAlphas).AsUInt16());
        var high = Multiply(Avx2.UnpackHigh(under.AsByte(), Vector256<byte>.Zero).AsUInt16(), Avx2.Shuffle(free, _highAlphas).AsUInt16());
        return Avx2.AddSaturate(over.AsByte(), Avx2.PackUnsignedSaturate(low.AsInt16(), high.AsInt16())).AsUInt32();
    }

    /// <summary>Multiplies two values from 0 to 255, where 255 stands for 1. The result is rounded.</summary>
    private static Vector256<ushort> Multiply(Vector256<ushort> light, Vector256<ushort> free)
    {
        var product = light * free + Vector256.Create((ushort)128);
        return (product + (product >> 8)) >> 8;
    }

    private static Vector128<ushort> Multiply(Vector128<ushort> light, Vector128<ushort> free)
    {
        var product = light * free + Vector128.Create((ushort)128);
        return (product + (product >> 8)) >> 8;
    }

    /// <summary>
    /// Limits a range of steps to those at which a value lies between 0 and a maximum. The value changes by the same amount in each step.
    /// </summary>
    private static void ClampSteps(long start, int step, int greatest, ref int first, ref int last)
    {
        if (step == 0)
        {
            if (start < 0 || start > greatest) last = -1;
            return;
        }
        var (from, to) = step > 0 ? (-start, greatest - start) : (start - greatest, start);
        var size = Math.Abs((long)step);
        first = (int)Math.Max(first, from <= 0 ? 0 : Math.Min(int.MaxValue, (from + size - 1) / size));
        last = (int)Math.Min(last, to < 0 ? -1 : to / size);
    }

    /// <summary>Interpolates the image at four positions and blends the results over the existing pixels.</summary>
    /// <param name="x">Horizontal positions, with 16 bits for the fraction.</param>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private static void Blend(in PixelBuffer from, Vector128<int> x, Vector128<int> y, Vector256<short> strengths, uint* to)
    {
        var index = (y >> 16) * from.Stride + (x >> 16);
        var upper = Pairs(from.Start, index);
        var lower = Pairs(from.Start + from.Stride, index);
        if ((upper | lower) == Vector256<ulong>.Zero) return;
        // 64 steps between two pixels are enough for the eye.
        var part = (x >> 10) & Vector128.Create(63);
        var sides = Avx2.Shuffle(Avx2.ConvertToVector256Int64(Vector128.Create(64) - part | part << 8).AsByte(), _spread).AsSByte();
        var a = Avx2.MultiplyAddAdjacent(Avx2.Shuffle(upper.AsByte(), _pairs), sides);
        var b = Avx2.MultiplyAddAdjacent(Avx2.Shuffle(lower.AsByte(), _pairs), sides);
        var weight = Avx2.Shuffle(Avx2.ConvertToVector256Int64((y & Vector128.Create(0xFFFF)) >> 1).AsByte(), _spread).AsInt16();
        var mixed = Avx2.MultiplyHighRoundScale(a + Avx2.MultiplyHighRoundScale(b - a, weight), strengths);
        var ink = (mixed + Vector256.Create((short)32)) >> 6;
        var free = Vector256.Create((ushort)255) - Avx2.Shuffle(ink.AsByte(), _alphas).AsUInt16();
        var sum = ink.AsUInt16() + Multiply(Avx2.ConvertToVector256Int16((byte*)to).AsUInt16(), free);
        Sse41.PackUnsignedSaturate(sum.GetLower().AsInt16(), sum.GetUpper().AsInt16()).Store((byte*)to);
    }

    /// <summary>
    /// Returns four pairs of pixels. Each pair consists of a pixel and its right neighbour. Reading the pairs one by one is faster than a
    /// gather instruction.
    /// </summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private static Vector256<ulong> Pairs(uint* line, Vector128<int> index) => Vector256.Create(
        *(ulong*)(line + index[0]), *(ulong*)(line + index[1]), *(ulong*)(line + index[2]), *(ulong*)(line + index[3]));

    /// <param name="Stride">Number of pixels from one line to the next.</param>
    internal readonly record struct PixelBuffer(nint Address, int Width, int Height, int Stride)
    {
        internal uint* Start => (uint*)Address;

        /// <summary>Returns null if the pixels are on a graphics card, or have another format than the screen.</summary>
        internal static PixelBuffer? Of(SKPixmap pixels) =>
            IsSupported && pixels is { ColorType: SKColorType.Bgra8888, AlphaType: not SKAlphaType.Unpremul }
                ? new PixelBuffer(pixels.GetPixels(), pixels.Width, pixels.Height, pixels.RowBytes / 4) : null;
    }
}
