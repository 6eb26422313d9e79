namespace Fernhallow.Engine;

/// <summary>Tables of a Vorbis file with which its spectra are decoded.</summary>
internal sealed class VorbisSetup
{
    private readonly Mode[] _modes;

    internal VorbisSetup(PacketBits bits, int channels)
    {
        Books = Read(bits, 8, () => new Codebook(bits));
        Read(bits, 6, () => bits.Read(16)); // skips values that the format doesn't use any more
        Outlines = Read(bits, 6, () => new SpectrumFloor(bits));
        Details = Read(bits, 6, () => new SpectrumDetail(bits));
        var plans = Read(bits, 6, () => Plan.Read(bits, channels));
        _modes = Read(bits, 6, () =>
        {
            var isLong = bits.ReadFlag();
            bits.Skip(32);
            return new Mode(isLong, plans[bits.Read(8)]);
        });
        if (!bits.ReadFlag() || bits.IsOver) throw new InvalidDataException("its tables are damaged");
    }

    internal Codebook[] Books { get; }

    internal SpectrumFloor[] Outlines { get; }

    internal SpectrumDetail[] Details { get; }

    /// <summary>
    /// Reads the number of the packet's coding, and returns this coding. The first bit of the packet must have been read before.
    /// </summary>
    internal Mode ReadMode(PacketBits bits) => _modes[bits.Read(PacketBits.Width(_modes.Length - 1))];

    private static T[] Read<T>(PacketBits bits, int width, Func<T> read)
    {
        var all = new T[bits.Read(width) + 1];
        for (var i = 0; i < all.Length; i++) all[i] = read();
        return all;
    }

    internal sealed record Mode(bool IsLong, Plan Plan);

    /// <param name="Pairs">Channels that are coded as the louder one and the difference.</param>
    /// <param name="Groups">Group of each channel.</param>
    /// <param name="Outlines">Outline of each group.</param>
    /// <param name="Details">Details of each group.</param>
    internal sealed record Plan((int Size, int Angle)[] Pairs, int[] Groups, int[] Outlines, int[] Details)
    {
        internal static Plan Read(PacketBits bits, int channels)
        {
            if (bits.Read(16) != 0) throw new InvalidDataException("its channels are described in an unknown format");
            var groups = bits.ReadFlag() ? bits.Read(4) + 1 : 1;
            var pairs = new (int, int)[bits.ReadFlag() ? bits.Read(8) + 1 : 0];
            var width = PacketBits.Width(channels - 1);
            for (var i = 0; i < pairs.Length; i++) pairs[i] = (bits.Read(width), bits.Read(width));
            bits.Skip(2);
            var of = new int[channels];
            for (var i = 0; groups > 1 && i < channels; i++) of[i] = bits.Read(4);
            var (outlines, details) = (new int[groups], new int[groups]);
            for (var i = 0; i < groups; i++)
            {
                bits.Skip(8);
                (outlines[i], details[i]) = (bits.Read(8), bits.Read(8));
            }
            return new Plan(pairs, of, outlines, details);
        }
    }
}
