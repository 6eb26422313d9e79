using System.Buffers.Binary;
using Microsoft.Win32.SafeHandles;

namespace Fernhallow.Engine;

/// <summary>Splits an Ogg file into its packets.</summary>
internal sealed class OggPackets : IDisposable
{
    private const int HeaderBytes = 27;
    private const int MaxPieces = 255;
    private const int LargestPage = HeaderBytes + MaxPieces + MaxPieces * 255;
    private const byte Continues = 1;

    private static readonly uint[] _sums = [.. Enumerable.Range(0, 256).Select(static i => ChecksumOf((uint)i << 24))];

    private readonly SafeFileHandle _file;
    private readonly byte[] _page = new byte[LargestPage];
    private long _next;
    private int _piece;
    private int _pieces;
    private int _at;

    internal OggPackets(string file) => _file = File.OpenHandle(file);

    /// <summary>Position of the next page in the file. Set it to continue at another page, which must begin with a new packet.</summary>
    internal long NextPagePosition
    {
        get => _next;
        set => (_next, _piece, _pieces) = (value, 0, 0);
    }

    /// <summary>Whether all packets of the current page were read.</summary>
    internal bool IsPageDone => _piece == _pieces;

    public void Dispose() => _file.Dispose();

    /// <returns>False at the end of the file.</returns>
    /// <exception cref="InvalidDataException">The file is damaged.</exception>
    internal bool Read(PacketBits packet)
    {
        packet.Clear();
        while (true)
        {
            if (IsPageDone && !ReadPage(packet.Length > 0)) return false;
            while (_piece < _pieces)
            {
                var length = _page[HeaderBytes + _piece++];
                packet.Append(_page.AsSpan(_at, length));
                _at += length;
                if (length < 255) return true;
            }
        }
    }

    /// <summary>Returns the number of samples in the whole file. It is stored in the last page.</summary>
    internal long CountSamples()
    {
        var end = RandomAccess.GetLength(_file);
        var from = Math.Max(0, end - _page.Length);
        var tail = _page.AsSpan(0, RandomAccess.Read(_file, _page, from));
        var last = tail.LastIndexOf("OggS"u8);
        (_piece, _pieces) = (0, 0); // no packet of the current page can be read any more, because the search has overwritten the page
        return last < 0 || last + HeaderBytes > tail.Length ? 0 : Math.Max(0, BinaryPrimitives.ReadInt64LittleEndian(tail[(last + 6)..]));
    }

    private bool ReadPage(bool isInPacket)
    {
        (_piece, _pieces) = (0, 0);
        var got = RandomAccess.Read(_file, _page, _next);
        if (got == 0) return false;
        var start = HeaderBytes + _page[HeaderBytes - 1];
        var length = start;
        for (var i = HeaderBytes; i < start; i++) length += _page[i];
        if (got < HeaderBytes || !_page.AsSpan(0, 4).SequenceEqual("OggS"u8)) throw new InvalidDataException("a page has no header");
        if (length > got) return false; // the file was cut off
        if (isInPacket != ((_page[5] & Continues) != 0)) throw new InvalidDataException("a page is missing");
        var sum = BinaryPrimitives.ReadUInt32LittleEndian(_page.AsSpan(22));
        _page.AsSpan(22, 4).Clear();
        if (ChecksumOf(_page.AsSpan(0, length)) != sum) throw new InvalidDataException("a page is damaged");
        _next += length;
        (_pieces, _at) = (start - HeaderBytes, start);
        return true;
    }

    private static uint ChecksumOf(ReadOnlySpan<byte> bytes)
    {
        var sum = 0u;
        foreach (var one in bytes) sum = (sum << 8) ^ _sums[(sum >> 24) ^ one];
        return sum;
    }

    private static uint ChecksumOf(uint value)
    {
        for (var i = 0; i < 8; i++) value = (value << 1) ^ (value >> 31) * 0x04C11DB7;
        return value;
    }
}
