using System.Runtime.InteropServices;

namespace Fernhallow.Tools;

/// <summary>Plain WAV files with one channel of 16 bits.</summary>
public static class WaveFile
{
    public const int Rate = 32000;

    public static void Write(string file, double[] samples)
    {
        using var writer = new BinaryWriter(File.Create(file));
        var size = samples.Length * 2;
        writer.Write("RIFF"u8);
        writer.Write(36 + size);
        writer.Write("WAVEfmt "u8);
        writer.Write(16);
        writer.Write((short)1);
        writer.Write((short)1);
        writer.Write(Rate);
        writer.Write(Rate * 2);
        writer.Write((short)2);
        writer.Write((short)16);
        writer.Write("data"u8);
        writer.Write(size);
        writer.Write(MemoryMarshal.AsBytes<short>(Array.ConvertAll(samples, static s => (short)(Math.Clamp(s, -1, 1) * short.MaxValue))));
    }
}
