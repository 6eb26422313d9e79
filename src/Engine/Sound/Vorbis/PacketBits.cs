using System.Buffers.Binary;

namespace Fernhallow.Engine;

/// <summary>Packet of a sound file, which is read bit by bit. All bits after its end are 0.</summary>
internal sealed class PacketBits
{
    private const int Behind = 8; // number of empty bytes after the packet, because eight bytes are read in one step

    private byte[] _bytes = new byte[4096];
    private int _length;
    private int _at;

    /// <summary>Whether more bits were read than the packet contains.</summary>
    internal bool IsOver => _at > _length * 8;

    internal int Length => _length;

    internal void Clear() => _length = _at = 0;

    internal void Append(ReadOnlySpan<byte> bytes)
    {
        if (_length + bytes.Length + Behind > _bytes.Length) Array.Resize(ref _bytes, (_length + bytes.Length + Behind) * 2);
        bytes.CopyTo(_bytes.AsSpan(_length));
        _length += bytes.Length;
        _bytes.AsSpan(_length, Behind).Clear();
    }

    /// <summary>Returns the next 32 bits without moving forward. The first bit is the lowest bit of the result.</summary>
    internal uint Peek() => IsOver ? 0 : (uint)(BinaryPrimitives.ReadUInt64LittleEndian(_bytes.AsSpan(_at >> 3)) >> (_at & 7));

    internal void Skip(int bits) => _at += bits;

    internal int Read(int bits)
    {
        var value = Peek() & (uint)((1L << bits) - 1);
        _at += bits;
        return (int)value;
    }

    internal bool ReadFlag() => Read(1) == 1;

    /// <summary>Returns the number of bits that a number needs.</summary>
    internal static int Width(int number) => 32 - int.LeadingZeroCount(number);

    internal string ReadText()
    {
        var (start, count) = (_at / 8 + 4, Read(32));
        if (count < 0 || start + count > _length) throw new InvalidDataException("a text is longer than its packet");
        _at += count * 8;
        return System.Text.Encoding.UTF8.GetString(_bytes, start, count);
    }
}
