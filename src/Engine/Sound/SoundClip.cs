using System.Buffers.Binary;

namespace Fernhallow.Engine;

/// <summary>A sound in memory: one channel of 16-bit samples. Its samples are read when it is first played.</summary>
public sealed class SoundClip
{
    private readonly Lazy<short[]> _samples;

    public SoundClip(string name, int rate, float seconds, Func<short[]> load)
    {
        Name = name;
        Rate = rate;
        Seconds = seconds;
        _samples = new Lazy<short[]>(load);
    }

    public string Name { get; }

    /// <summary>Samples a second.</summary>
    public int Rate { get; }

    /// <summary>Length of the sound.</summary>
    public float Seconds { get; }

    public short[] Samples => _samples.Value;

    /// <summary>A clip from a plain WAV file with one channel of 16 bits. Only its head is read now.</summary>
    /// <exception cref="FormatException">Names the file.</exception>
    public static SoundClip FromWave(string file)
    {
        using var stream = File.OpenRead(file);
        Span<byte> head = stackalloc byte[44];
        var is16 = stream.ReadAtLeast(head, head.Length, throwOnEndOfStream: false) == head.Length
            && head[..4].SequenceEqual("RIFF"u8) && head[36..40].SequenceEqual("data"u8)
            && BinaryPrimitives.ReadInt16LittleEndian(head[22..]) == 1 && BinaryPrimitives.ReadInt16LittleEndian(head[34..]) == 16;
        if (!is16) throw new FormatException($"{file}: error: no WAV file with one channel of 16 bits");
        var rate = BinaryPrimitives.ReadInt32LittleEndian(head[24..]);
        var count = BinaryPrimitives.ReadInt32LittleEndian(head[40..]) / 2;
        return new SoundClip(Path.GetFileNameWithoutExtension(file), rate, count / (float)rate, () => Read(file, count));
    }

    private static short[] Read(string file, int count)
    {
        var samples = new short[count];
        using var stream = File.OpenRead(file);
        stream.Position = 44;
        stream.ReadAtLeast(System.Runtime.InteropServices.MemoryMarshal.AsBytes(samples.AsSpan()), count * 2, throwOnEndOfStream: false);
        return samples;
    }
}
