/*
 * Decodes values and adds them to the spectra of one or more channels. The constructor reads the
 * range, part size and codebooks, and Read then handles one packet. Its first round reads a class
 * for each part, which selects the codebook of that part in all rounds. Add and AddTogether place
 * the decoded vectors. Values are only added, so VorbisBlocks clears the spectra beforehand.
 */
namespace Fernhallow.Engine;

/// <summary>
/// Details of a spectrum, which are added to its <see cref="SpectrumFloor"/>. They are coded in parts, each with the tables that fit best,
/// and in up to eight rounds.
/// </summary>
internal sealed class SpectrumDetail
{
    private const int Rounds = 8;
    private const int Together = 2; // kind of coding in which the values of all channels alternate

    private readonly int _kind;
    private readonly int _begin;
    private readonly int _end;
    private readonly int _size;
    private readonly int _classes;
    private readonly int _classBook;
    private readonly int[] _books;
    private byte[] _class = [];

    internal SpectrumDetail(PacketBits bits)
    {
        _kind = bits.Read(16);
        if (_kind > Together) throw new InvalidDataException("the details of its spectrum are of an unknown kind");
        (_begin, _end, _size) = (bits.Read(24), bits.Read(24), bits.Read(24) + 1);
        (_classes, _classBook) = (bits.Read(6) + 1, bits.Read(8));
        var rounds = new int[_classes];
        // Bit n tells whether the class has a codebook in round n. For example, 5 in the low bits
        // and 2 in the high bits give 21, so rounds 0, 2 and 4.
        for (var i = 0; i < _classes; i++) rounds[i] = bits.Read(3) | (bits.ReadFlag() ? bits.Read(5) << 3 : 0);
        _books = new int[_classes * Rounds];
        for (var i = 0; i < _books.Length; i++) _books[i] = (rounds[i / Rounds] >> i % Rounds & 1) == 1 ? bits.Read(8) : -1;
    }

    /// <param name="spectra">Spectrum of each channel. Null for a silent channel.</param>
    internal void Read(PacketBits bits, Codebook[] books, ReadOnlySpan<float[]?> spectra, int length)
    {
        var channels = spectra.Length;
        var (sets, whole) = _kind == Together ? (1, length * channels) : (channels, length);
        // If all channels are silent, nothing is coded, so no bit may be read. The other kinds
        // skip each silent channel below.
        if (_kind == Together && !spectra.ContainsAnyExcept((float[]?)null)) return;
        var (begin, end) = (Math.Min(_begin, whole), Math.Min(_end, whole));
        var parts = (end - begin) / _size;
        if (_class.Length < parts * sets) _class = new byte[parts * sets];
        var atOnce = books[_classBook].Dimensions;
        for (var round = 0; round < Rounds; round++)
        {
            for (var part = 0; part < parts; part++)
            {
                for (var set = 0; round == 0 && part % atOnce == 0 && set < sets; set++)
                {
                    if (_kind != Together && spectra[set] == null) continue;
                    var code = books[_classBook].Read(bits);
                    // A code holds the classes of several parts as digits, the last part lowest.
                    // With 4 classes and 2 parts, code 7 gives 1 and 3.
                    for (var i = atOnce - 1; i >= 0; i--, code /= _classes)
                    {
                        // The last code may reach beyond the last part, so its surplus digits are
                        // dropped.
                        if (part + i < parts) _class[set * parts + part + i] = (byte)(code % _classes);
                    }
                }
                for (var set = 0; set < sets; set++)
                {
                    if (_kind != Together && spectra[set] == null) continue;
                    var book = _books[_class[set * parts + part] * Rounds + round];
                    if (book < 0) continue;
                    // Bits after the end read as 0 and would decode to values, so only what was
                    // added before counts.
                    if (bits.IsOver) return;
                    var at = begin + part * _size;
                    if (_kind == Together) AddTogether(bits, books[book], spectra, at);
                    else Add(bits, books[book], spectra[set].AsSpan(at, _size));
                }
            }
        }
    }

    /// <summary>
    /// Kind 0 spreads each vector over the part, while the other kind keeps its values adjacent.
    /// With 8 values and 2 dimensions, the first vector goes to 0 and 4, or to 0 and 1.
    /// </summary>
    private void Add(PacketBits bits, Codebook book, Span<float> part)
    {
        var step = _kind == 0 ? _size / book.Dimensions : 1;
        for (var at = 0; at < _size / book.Dimensions; at++)
        {
            var values = book.ReadVector(bits);
            var first = _kind == 0 ? at : at * book.Dimensions;
            for (var i = 0; i < values.Length; i++) part[first + i * step] += values[i];
        }
    }

    private void AddTogether(PacketBits bits, Codebook book, ReadOnlySpan<float[]?> spectra, int at)
    {
        var (channel, place) = (at % spectra.Length, at / spectra.Length);
        for (var end = at + _size; at < end;)
        {
            foreach (var value in book.ReadVector(bits))
            {
                // Values of a silent channel are dropped but still counted, or the following ones
                // would land in the wrong channel.
                if (spectra[channel] is { } spectrum) spectrum[place] += value;
                if (++channel == spectra.Length) (channel, place) = (0, place + 1);
                at++;
            }
        }
    }
}
