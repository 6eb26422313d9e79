using System.Buffers.Binary;
using System.Runtime.InteropServices;

namespace Fernhallow.Engine;

/// <summary>A sound: a short one is read into memory when it is first played, a long one streams from its file.</summary>
public sealed class SoundClip
{
    private const int Head = 44;

    private readonly Func<SoundReader> _open;
    private readonly Lazy<short[]>? _samples;
    private bool _isBroken;

    /// <summary>A clip of one channel from memory.</summary>
    public SoundClip(string name, int rate, float seconds, Func<short[]> load)
        : this(name, rate, seconds, new Lazy<short[]>(load, LazyThreadSafetyMode.PublicationOnly))
    {
    }

    private SoundClip(string name, int rate, float seconds, Lazy<short[]> samples)
        : this(name, rate, seconds, () => new SoundInMemory(samples.Value)) => _samples = samples;

    private SoundClip(string name, int rate, float seconds, Func<SoundReader> open) =>
        (Name, Rate, Seconds, _open) = (name, rate, seconds, open);

    public string Name { get; }

    /// <summary>Samples a second.</summary>
    public int Rate { get; }

    /// <summary>Length of the sound.</summary>
    public float Seconds { get; }

    /// <summary>What it takes of the memory now.</summary>
    internal long Bytes => _samples is { IsValueCreated: true } read ? read.Value.Length * sizeof(short) : 0;

    /// <summary>A clip from a WAV file with one channel of 16 bits, or from an Ogg Vorbis file, which streams. Only its head is read
    /// now.</summary>
    /// <exception cref="FormatException">Names the file.</exception>
    public static SoundClip FromFile(string file)
    {
        var name = Path.GetFileNameWithoutExtension(file);
        if (Path.GetExtension(file) == ".ogg")
        {
            var (rate, seconds) = StreamedSound.Measure(file);
            return new SoundClip(name, rate, seconds, () => new StreamedSound(file));
        }
        using var stream = ContentFile.Read(file, File.OpenRead);
        Span<byte> head = stackalloc byte[Head];
        var is16 = stream.ReadAtLeast(head, head.Length, throwOnEndOfStream: false) == head.Length
            && head[..4].SequenceEqual("RIFF"u8) && head[36..40].SequenceEqual("data"u8)
            && BinaryPrimitives.ReadInt16LittleEndian(head[22..]) == 1 && BinaryPrimitives.ReadInt16LittleEndian(head[34..]) == 16;
        var (perSecond, count) = (
            BinaryPrimitives.ReadInt32LittleEndian(head[24..]), BinaryPrimitives.ReadInt32LittleEndian(head[40..]) / 2);
        if (!is16 || perSecond <= 0 || count < 0 || count * 2L > stream.Length - Head)
            throw new FormatException($"{file}: error: no whole WAV file with one channel of 16 bits");
        return new SoundClip(name, perSecond, count / (float)perSecond, () => Read(file, count));
    }

    /// <summary>The whole sound in stereo, for whoever measures it.</summary>
    /// <param name="secondsAfter">So much of its beginning follows again, as in a loop.</param>
    public float[] ReadAll(float secondsAfter = 0)
    {
        using var reader = _open();
        reader.Loops = secondsAfter > 0;
        var most = secondsAfter > 0 ? (int)((Seconds + secondsAfter) * Rate) * 2 : int.MaxValue;
        var all = new List<float>();
        var part = new float[8192];
        while (true)
        {
            reader.Fill();
            var count = reader.Read(part);
            if (count == 0 || all.Count >= most) return [.. all];
            all.AddRange(part.AsSpan(0, count * 2));
        }
    }

    /// <summary>Null for a damaged sound, which costs nothing but itself.</summary>
    internal SoundReader? Open(double from, bool loop)
    {
        if (_isBroken) return null;
        try
        {
            var reader = _open();
            reader.Loops = loop;
            reader.Seek((long)(from * Rate));
            return reader;
        }
        catch (Exception fault) when (
            fault is IOException or InvalidDataException or FormatException or ArgumentException or UnauthorizedAccessException)
        {
            _isBroken = true; // told once
            Log.Error($"The sound {Name} can't be played: {fault.Message}");
            return null;
        }
    }

    private static short[] Read(string file, int count)
    {
        var samples = new short[count];
        using var stream = ContentFile.Read(file, File.OpenRead);
        stream.Position = Head;
        stream.ReadExactly(MemoryMarshal.AsBytes(samples.AsSpan()));
        return samples;
    }
}
