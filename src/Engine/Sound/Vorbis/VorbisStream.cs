namespace Fernhallow.Engine;

/// <summary>
/// Decodes a Vorbis file without leaving garbage, because music and other sounds are playing all the time. Each packet holds the spectrum
/// of a block. Consecutive blocks overlap, so half of each one waits for the next.
/// </summary>
internal sealed class VorbisStream : IDisposable
{
    private readonly OggPackets _file;
    private readonly PacketBits _bits = new();
    private readonly int _short;
    private readonly int _long;
    private readonly Dictionary<string, string> _tags = new(StringComparer.OrdinalIgnoreCase);
    private VorbisBlocks? _blocks;
    private long _firstSound;
    private long _position;

    /// <exception cref="InvalidDataException">The file has another format or is damaged.</exception>
    internal VorbisStream(string file)
    {
        _file = new OggPackets(file);
        try
        {
            Length = _file.CountSamples();
            ReadHead(1);
            if (_bits.Read(32) != 0) throw new InvalidDataException("its version is unknown");
            (Channels, Rate) = (_bits.Read(8), _bits.Read(32));
            _bits.Skip(96);
            (_short, _long) = (1 << _bits.Read(4), 1 << _bits.Read(4));
            if (Channels == 0 || Rate <= 0 || _short < 64 || _long > 8192 || _short > _long)
                throw new InvalidDataException("its header is damaged");
            ReadHead(3);
            _bits.ReadText();
            for (var left = _bits.Read(32); left > 0; left--)
            {
                if (_bits.ReadText().Split('=', 2) is [var name, var value]) _tags[name] = value;
            }
        }
        catch
        {
            Dispose();
            throw;
        }
    }

    internal int Channels { get; }

    /// <summary>Number of samples per second.</summary>
    internal int Rate { get; }

    /// <summary>Number of samples of each channel.</summary>
    internal long Length { get; }

    internal string? Tag(string name) => _tags.GetValueOrDefault(name);

    public void Dispose() => _file.Dispose();

    /// <summary>Moves to a sample. The packets before it are read, but not decoded.</summary>
    internal void Seek(long sample)
    {
        var blocks = Prepare();
        blocks.Forget();
        (_file.NextPagePosition, _position) = (_firstSound, sample);
        for (var end = 0L; end <= sample && ReadPacket();)
        {
            var mode = blocks.Setup.ReadMode(_bits);
            end += blocks.CountNext(mode);
            if (end + _long / 2 > sample) blocks.Decode(_bits, mode);
            else blocks.Skip(mode);
            if (end > sample) blocks.Ready = (int)(end - sample);
        }
    }

    /// <param name="into">Receives the samples, with all channels of one sample next to each other.</param>
    /// <returns>Number of samples of each channel. Smaller than requested only at the end of the file.</returns>
    internal int Read(Span<float> into)
    {
        var blocks = Prepare();
        var wanted = (int)Math.Min(into.Length / Channels, Length - _position);
        var done = 0;
        while (done < wanted)
        {
            if (blocks.Ready == 0 && !Decode(blocks)) break;
            var count = Math.Min(wanted - done, blocks.Ready);
            blocks.Take(into.Slice(done * Channels, count * Channels));
            done += count;
        }
        _position += done;
        return done;
    }

    private bool Decode(VorbisBlocks blocks)
    {
        if (!ReadPacket()) return blocks.Finish();
        blocks.Decode(_bits, blocks.Setup.ReadMode(_bits));
        return true;
    }

    private VorbisBlocks Prepare()
    {
        if (_blocks != null) return _blocks;
        ReadHead(5);
        _blocks = new VorbisBlocks(new VorbisSetup(_bits, Channels), Channels, _short, _long);
        _firstSound = _file.NextPagePosition;
        return _blocks;
    }

    private void ReadHead(int kind)
    {
        if (!_file.Read(_bits) || _bits.Read(8) != kind || _bits.Read(24) != 0x726F76 || _bits.Read(24) != 0x736962)
            throw new InvalidDataException("it is no Vorbis file");
    }

    /// <summary>Reads the next packet that contains sound. Returns false at the end of the file.</summary>
    private bool ReadPacket()
    {
        while (_file.Read(_bits))
        {
            if (_bits.Length > 0 && !_bits.ReadFlag()) return true;
        }
        return false;
    }
}
