using System.Buffers.Binary;
using System.Runtime.InteropServices;

namespace Fernhallow.Engine;

/// <summary>
/// Sound that can be played. A short sound is read into memory when it is first played, and a long one is streamed from its file.
/// </summary>
public sealed class SoundClip
{
    private const int HeaderBytes = 44;

    private readonly Func<SoundReader> _open;
    private readonly Func<(int Rate, float Seconds)> _measure;
    private readonly Lazy<short[]>? _samples;
    private string? _file;
    private (int Rate, float Seconds)? _measured;
    private bool _isBroken;

    /// <summary>Creates a clip with one channel from samples in memory.</summary>
    public SoundClip(string name, int rate, float seconds, Func<short[]> load)
        : this(name, () => (rate, seconds), new Lazy<short[]>(load, LazyThreadSafetyMode.PublicationOnly))
    {
    }

    private SoundClip(string name, Func<(int Rate, float Seconds)> measure, Lazy<short[]> samples)
        : this(name, measure, () => new SoundInMemory(samples.Value)) => _samples = samples;

    private SoundClip(string name, Func<(int Rate, float Seconds)> measure, Func<SoundReader> open) =>
        (Name, _measure, _open) = (name, measure, open);

    public string Name { get; }

    /// <summary>Number of samples per second.</summary>
    public int Rate => Measured.Rate;

    /// <summary>Length of the sound. 0 while another program, such as a virus scanner, has locked its file.</summary>
    public float Seconds => Measured.Seconds;

    /// <summary>Memory that the sound uses at the moment.</summary>
    internal long Bytes => _samples is { IsValueCreated: true } read ? read.Value.Length * sizeof(short) : 0;

    /// <summary>
    /// Creates a clip from a WAV file with one channel of 16 bits, or from an Ogg Vorbis file, which is streamed. Only the header of the
    /// file is read now.
    /// </summary>
    /// <exception cref="FormatException">The file can't be read. The message contains its name.</exception>
    public static SoundClip FromFile(string file)
    {
        var name = Path.GetFileNameWithoutExtension(file);
        var clip = Path.GetExtension(file) == ".ogg"
            ? new SoundClip(name, () => StreamedSound.Measure(file), () => new StreamedSound(file))
            : new SoundClip(name, () => Measure(file), new Lazy<short[]>(() => Read(file), LazyThreadSafetyMode.PublicationOnly));
        clip._file = file;
        try
        {
            clip._measured = clip._measure();
        }
        catch (Exception exception) when (ProcessLock.IsTaken(exception)) { } // the header is read later, when the sound is played
        return clip;
    }

    /// <summary>Returns the whole sound in stereo, for measurements.</summary>
    /// <param name="secondsAfter">Length of the part from the beginning that is repeated after the end, as in a loop.</param>
    public float[] ReadAll(float secondsAfter = 0)
    {
        var reader = _open();
        reader.Loops = secondsAfter > 0;
        var most = secondsAfter > 0 ? (int)((Seconds + secondsAfter) * Rate) * 2 : int.MaxValue;
        var all = new List<float>();
        var part = new float[8192];
        int count;
        do
        {
            reader.Fill();
            count = reader.Read(part);
            all.AddRange(part.AsSpan(0, count * 2));
        }
        while (count > 0 && all.Count < most);
        reader.Dispose();
        reader.Fill(); // Dispose only marks the reader as closed, and this call closes its file
        return [.. all];
    }

    /// <summary>Returns a reader for the sound, or null if the sound can't be read.</summary>
    internal SoundReader? Open(double from, bool loop) => Rate == 0 ? null : Try(() =>
    {
        var reader = _open();
        reader.Loops = loop;
        reader.Seek((long)(from * Rate));
        return reader;
    });

    private (int Rate, float Seconds) Measured => _measured ?? Try(() => _measured = _measure()) ?? default;

    /// <summary>
    /// Calls a function that reads the sound. A damaged sound is logged once and stays silent. If another program has locked the file, the
    /// next call tries again.
    /// </summary>
    private T? Try<T>(Func<T> read)
    {
        if (_isBroken) return default;
        try
        {
            return read();
        }
        catch (Exception exception) when (ProcessLock.IsTaken(exception))
        {
            return default;
        }
        catch (Exception exception) when (
            exception is IOException or InvalidDataException or FormatException or ArgumentException or UnauthorizedAccessException)
        {
            _isBroken = true; // so that the error is logged only once
            Log.Error($"The sound {Name} can't be played: {exception.Message}");
            if (_file != null) InstallCheck.ReportUnreadable(_file, exception);
            return default;
        }
    }

    private static (int Rate, float Seconds) Measure(string file)
    {
        using var stream = File.OpenRead(file);
        var (rate, count) = ReadHeader(stream);
        return (rate, count / (float)rate);
    }

    private static short[] Read(string file)
    {
        using var stream = File.OpenRead(file);
        var samples = new short[ReadHeader(stream).Count];
        stream.ReadExactly(MemoryMarshal.AsBytes(samples.AsSpan()));
        return samples;
    }

    private static (int Rate, int Count) ReadHeader(FileStream stream)
    {
        Span<byte> head = stackalloc byte[HeaderBytes];
        var is16 = stream.ReadAtLeast(head, head.Length, throwOnEndOfStream: false) == head.Length
            && head[..4].SequenceEqual("RIFF"u8) && head[36..40].SequenceEqual("data"u8)
            && BinaryPrimitives.ReadInt16LittleEndian(head[22..]) == 1 && BinaryPrimitives.ReadInt16LittleEndian(head[34..]) == 16;
        var (rate, count) = (
            BinaryPrimitives.ReadInt32LittleEndian(head[24..]), BinaryPrimitives.ReadInt32LittleEndian(head[40..]) / 2);
        if (!is16 || rate <= 0 || count < 0 || count * 2L > stream.Length - HeaderBytes)
            throw new FormatException($"{stream.Name}: error: not a complete WAV file with one channel of 16 bits");
        return (rate, count);
    }
}
