namespace Fernhallow.Engine;

/// <summary>Table of codes with different lengths. Each code stands for one number, or for several values.</summary>
internal sealed class Codebook
{
    private const int SyncPattern = 0x564342;
    private const int MaxValues = 1 << 20;
    private const int QuickBits = 10; // number of bits with which most codes are found in one step

    private readonly (short Entry, byte Length)[] _quick = new (short, byte)[1 << QuickBits];
    private readonly uint[] _codes; // sorted; the first bit of a code is the highest bit of its number
    private readonly int[] _entries;
    private readonly byte[] _lengths;
    private readonly float[] _values;

    internal Codebook(PacketBits bits)
    {
        if (bits.Read(24) != SyncPattern) throw new InvalidDataException("a codebook has no header");
        (Dimensions, var count) = (bits.Read(16), bits.Read(24));
        if (Dimensions == 0 || (long)Dimensions * count > MaxValues) throw new InvalidDataException("a codebook is too large");
        _lengths = ReadLengths(bits, count);
        (_codes, _entries) = Order(_lengths);
        for (var i = 0; i < _codes.Length; i++)
        {
            var length = _lengths[_entries[i]];
            if (length > QuickBits || _entries[i] > short.MaxValue) continue;
            for (var rest = 0; rest < 1 << (QuickBits - length); rest++)
                _quick[Reverse(_codes[i]) | (uint)(rest << length)] = ((short)_entries[i], length);
        }
        _values = ReadValues(bits, bits.Read(4));
    }

    /// <summary>Number of values of each entry.</summary>
    internal int Dimensions { get; }

    /// <summary>Reads the next code and returns its entry.</summary>
    internal int Read(PacketBits bits)
    {
        var next = bits.Peek();
        var (entry, length) = _quick[next & ((1 << QuickBits) - 1)];
        if (length > 0)
        {
            bits.Skip(length);
            return entry;
        }
        var at = Array.BinarySearch(_codes, Reverse(next));
        var found = _entries[at < 0 ? ~at - 1 : at]; // the last of the sorted codes that isn't larger than the next bits
        bits.Skip(_lengths[found]);
        return found;
    }

    /// <summary>Reads the next code and returns its values.</summary>
    internal ReadOnlySpan<float> ReadVector(PacketBits bits) => _values.AsSpan(Read(bits) * Dimensions, Dimensions);

    private static byte[] ReadLengths(PacketBits bits, int count)
    {
        var lengths = new byte[count];
        if (!bits.ReadFlag())
        {
            var isSparse = bits.ReadFlag();
            for (var i = 0; i < count && !bits.IsOver; i++)
            {
                if (!isSparse || bits.ReadFlag()) lengths[i] = (byte)(bits.Read(5) + 1);
            }
            return lengths;
        }
        var length = bits.Read(5) + 1;
        for (var at = 0; at < count; length++)
        {
            var same = bits.Read(PacketBits.Width(count - at));
            if (bits.IsOver || length > 32 || same > count - at) throw new InvalidDataException("a codebook is damaged");
            lengths.AsSpan(at, same).Fill((byte)length);
            at += same;
        }
        return lengths;
    }

    /// <summary>Gives each entry the lowest free code of its length. No code may begin with another one.</summary>
    private static (uint[] Codes, int[] Entries) Order(byte[] lengths)
    {
        var (codes, entries) = (new List<uint>(), new List<int>());
        Span<uint> free = stackalloc uint[33]; // the lowest free code of each length
        var has = 1L; // bit n is set if there is a free code of length n
        free.Clear();
        for (var entry = 0; entry < lengths.Length; entry++)
        {
            var length = lengths[entry];
            if (length == 0) continue;
            var from = 63 - long.LeadingZeroCount(has & ((2L << length) - 1));
            if (from < 0) throw new InvalidDataException("a codebook has too many codes");
            var code = free[(int)from];
            has &= ~(1L << (int)from);
            for (var i = (int)from + 1; i <= length; i++)
            {
                free[i] = code | 1u << (32 - i);
                has |= 1L << i;
            }
            codes.Add(code);
            entries.Add(entry);
        }
        var (sorted, order) = (codes.ToArray(), entries.ToArray());
        Array.Sort(sorted, order);
        return (sorted, order);
    }

    private static uint Reverse(uint bits)
    {
        bits = (bits >> 1) & 0x55555555 | (bits & 0x55555555) << 1;
        bits = (bits >> 2) & 0x33333333 | (bits & 0x33333333) << 2;
        bits = (bits >> 4) & 0x0F0F0F0F | (bits & 0x0F0F0F0F) << 4;
        return System.Buffers.Binary.BinaryPrimitives.ReverseEndianness(bits);
    }

    private float[] ReadValues(PacketBits bits, int kind)
    {
        if (kind == 0) return [];
        if (kind > 2) throw new InvalidDataException("a codebook has values of an unknown kind");
        var (least, step, width, isSum) = (ReadFloat(bits), ReadFloat(bits), bits.Read(4) + 1, bits.ReadFlag());
        var levels = kind == 1 ? Root(_lengths.Length, Dimensions) : _lengths.Length * Dimensions;
        var steps = new float[levels];
        for (var i = 0; i < levels && !bits.IsOver; i++) steps[i] = bits.Read(width) * step + least;
        var values = new float[_lengths.Length * Dimensions];
        for (var entry = 0; entry < _lengths.Length; entry++)
        {
            var (last, rest) = (0f, entry);
            for (var i = 0; i < Dimensions; i++, rest /= levels)
            {
                var value = steps[kind == 1 ? rest % levels : entry * Dimensions + i] + last;
                values[entry * Dimensions + i] = value;
                if (isSum) last = value;
            }
        }
        return values;
    }

    /// <summary>
    /// Returns a root of <paramref name="count"/>, rounded down. For a <paramref name="power"/> of 2, this is the square root.
    /// </summary>
    private static int Root(int count, int power)
    {
        var root = (int)Math.Floor(Math.Pow(count, 1.0 / power));
        if (Math.Pow(root + 1, power) <= count) root++;
        return root;
    }

    private static float ReadFloat(PacketBits bits)
    {
        var value = (uint)bits.Read(32);
        var size = Math.ScaleB(value & 0x1FFFFF, (int)((value >> 21) & 0x3FF) - 788);
        return (float)(value >> 31 == 0 ? size : -size);
    }
}
