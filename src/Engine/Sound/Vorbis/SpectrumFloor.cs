/*
 * Scales a spectrum by a curve that is coded as a few points. The constructor reads their
 * positions, which stay the same for all packets. For each packet, Read stores the coded numbers
 * in the caller's buffer, and Apply turns them into heights in place and draws lines between them.
 * So each Apply needs a fresh Read into the same buffer.
 */
namespace Fernhallow.Engine;

/// <summary>Outline of a spectrum: a line through a few points, in steps of half a decibel.</summary>
internal sealed class SpectrumFloor
{
    private const double Lowest = 1.0649863e-07;

    /// <summary>
    /// Number of heights for each factor from 1 to 4. The highest one times its factor stays within
    /// the 256 loudness steps, such as 85 * 3 = 255.
    /// </summary>
    private static readonly int[] _ranges = [256, 128, 86, 64];
    private static readonly float[] _loudness =
        [.. Enumerable.Range(0, 256).Select(static i => (float)Math.Pow(Lowest, (255 - i) / 255.0))];

    private readonly int[] _parts;
    private readonly PartKind[] _kinds;
    private readonly int _factor;
    private readonly int[] _x;
    private readonly int[] _order;
    private readonly (int Low, int High)[] _neighbours;

    internal SpectrumFloor(PacketBits bits)
    {
        if (bits.Read(16) != 1) throw new InvalidDataException("the outline of its spectrum is of an unknown kind");
        _parts = new int[bits.Read(5)];
        for (var i = 0; i < _parts.Length; i++) _parts[i] = bits.Read(4);
        _kinds = new PartKind[_parts.Length == 0 ? 0 : _parts.Max() + 1];
        for (var i = 0; i < _kinds.Length; i++) _kinds[i] = PartKind.Read(bits);
        _factor = bits.Read(2) + 1;
        var width = bits.Read(4);
        // The first two points are the ends. The others are read with too few bits to reach the
        // upper end, and they stay in coded order.
        List<int> x = [0, 1 << width];
        foreach (var part in _parts)
        {
            for (var i = 0; i < _kinds[part].Points; i++) x.Add(bits.Read(width));
        }
        // Two bends at one position would make Line divide by zero.
        if (x.Distinct().Count() < x.Count) throw new InvalidDataException("the outline of its spectrum has two values for one frequency");
        _x = [.. x];
        _order = [.. Enumerable.Range(0, _x.Length).OrderBy(i => _x[i])];
        // Only earlier points count as neighbours, because Unfold knows just their heights by
        // then. With positions 0, 128, 32 and 64, the last point lies between 32 and 128.
        _neighbours = [.. _x.Select((place, i) => i < 2 ? (0, 1) : (Nearest(i, place, -1), Nearest(i, place, 1)))];
    }

    internal int Points => _x.Length;

    /// <returns>False if the channel is silent.</returns>
    internal bool Read(PacketBits bits, Codebook[] books, Span<int> y)
    {
        if (!bits.ReadFlag()) return false;
        var width = PacketBits.Width(_ranges[_factor - 1] - 1);
        (y[0], y[1]) = (bits.Read(width), bits.Read(width));
        var at = 2;
        foreach (var part in _parts)
        {
            var kind = _kinds[part];
            var choice = kind.Master >= 0 ? books[kind.Master].Read(bits) : 0;
            // The lowest bits choose the book of the first point. With 2 bits for each point,
            // choice 9 selects book 1, then book 2.
            for (var i = 0; i < kind.Points; i++, choice >>= kind.ChoiceBits)
            {
                var book = kind.Books[choice & ((1 << kind.ChoiceBits) - 1)];
                y[at++] = book < 0 ? 0 : books[book].Read(bits);
            }
        }
        return !bits.IsOver;
    }

    /// <summary>Multiplies a spectrum by its outline.</summary>
    internal void Apply(Span<int> y, Span<float> spectrum)
    {
        Span<bool> isBend = stackalloc bool[_x.Length];
        Unfold(y, isBend);
        var (x, height) = (0, y[0] * _factor);
        foreach (var i in _order.AsSpan(1))
        {
            if (!isBend[i]) continue;
            var next = y[i] * _factor;
            Line(x, height, _x[i], next, spectrum);
            (x, height) = (_x[i], next);
        }
        // Beyond the last point, the curve stays at its last height.
        for (; x < spectrum.Length; x++) spectrum[x] *= _loudness[Math.Clamp(height, 0, 255)];
    }

    /// <summary>Calculates the height of each point. It is coded as the distance from the line between the two nearest points.</summary>
    private void Unfold(Span<int> y, Span<bool> isBend)
    {
        var range = _ranges[_factor - 1];
        isBend[0] = isBend[1] = true;
        for (var i = 2; i < _x.Length; i++)
        {
            var (low, high) = _neighbours[i];
            var expected = Between(_x[low], y[low], _x[high], y[high], _x[i]);
            var (coded, below, above) = (y[i], expected, range - expected);
            // Also needed for a point without a distance, because later points may use it as a
            // neighbour.
            y[i] = expected;
            if (coded == 0) continue;
            isBend[low] = isBend[high] = isBend[i] = true;
            // Small distances alternate between up and down; once one side is used up, the rest
            // count on along the other. With range 128 and expected height 100, 4 gives 102, 5
            // gives 97 and 60 gives 67.
            if (coded >= 2 * Math.Min(above, below)) y[i] = above > below ? coded : range - 1 - coded;
            else y[i] += (coded & 1) == 0 ? coded / 2 : -(coded + 1) / 2;
        }
    }

    /// <summary>
    /// Rounds towards y0: from height 10 at 0 to height 7 at 4, the result at 2 is 9.
    /// </summary>
    private static int Between(int x0, int y0, int x1, int y1, int x)
    {
        var off = Math.Abs(y1 - y0) * (x - x0) / (x1 - x0);
        return y1 < y0 ? y0 - off : y0 + off;
    }

    /// <summary>
    /// Leaves out x1, where the next line begins, so that no value is scaled twice. The error
    /// collects the remainders of the slope: from 10 at 0 to 17 at 4, the heights are 10, 11, 13
    /// and 15.
    /// </summary>
    private static void Line(int x0, int y0, int x1, int y1, Span<float> spectrum)
    {
        var (width, height) = (x1 - x0, Math.Abs(y1 - y0));
        var (whole, rest, sign, error) = (height / width, height % width, y1 < y0 ? -1 : 1, 0);
        for (var (x, y) = (x0, y0); x < Math.Min(x1, spectrum.Length); x++)
        {
            spectrum[x] *= _loudness[Math.Clamp(y, 0, 255)];
            error += rest;
            y += sign * whole;
            if (error < width) continue;
            error -= width;
            y += sign;
        }
    }

    /// <summary>
    /// Searches the first points for the closest one on a side, -1 for lower and 1 for higher
    /// positions. It starts from the end on that side, so there is always a result.
    /// </summary>
    private int Nearest(int count, int place, int side)
    {
        var found = side < 0 ? 0 : 1;
        for (var i = 0; i < count; i++)
        {
            if (Math.Sign(_x[i] - place) == side && (_x[i] - _x[found]) * side < 0) found = i;
        }
        return found;
    }

    /// <summary>Coding of the heights of a few points.</summary>
    private sealed record PartKind(int Points, int ChoiceBits, int Master, int[] Books)
    {
        internal static PartKind Read(PacketBits bits)
        {
            var (points, choiceBits) = (bits.Read(3) + 1, bits.Read(2));
            var master = choiceBits > 0 ? bits.Read(8) : -1;
            var books = new int[1 << choiceBits];
            // Stored one higher, so 0 becomes -1, which means no book and a coded height of 0.
            for (var i = 0; i < books.Length; i++) books[i] = bits.Read(8) - 1;
            return new PartKind(points, choiceBits, master, books);
        }
    }
}
