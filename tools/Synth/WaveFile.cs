using System.Runtime.InteropServices;

namespace Fernhallow.Tools;

/// <summary>Writes short sounds as WAV files with one channel of 16 bits. The last chunk contains the hash of the score.</summary>
public static class WaveFile
{
    public static void Write(string file, ReadOnlySpan<double> sound, int rate, byte[] madeFrom)
    {
        var samples = new short[sound.Length];
        for (var i = 0; i < samples.Length; i++) samples[i] = (short)Math.Round(sound[i] * short.MaxValue);
        var size = samples.Length * 2;
        BuildOutput.Write(file, into =>
        {
            var writer = new BinaryWriter(into);
            writer.Write("RIFF"u8);
            writer.Write(36 + size + 8 + madeFrom.Length);
            writer.Write("WAVEfmt "u8);
            writer.Write(16);
            writer.Write((short)1);
            writer.Write((short)1);
            writer.Write(rate);
            writer.Write(rate * 2);
            writer.Write((short)2);
            writer.Write((short)16);
            writer.Write("data"u8);
            writer.Write(size);
            writer.Write(MemoryMarshal.AsBytes(samples.AsSpan()));
            writer.Write("made"u8);
            writer.Write(madeFrom.Length);
            writer.Write(madeFrom);
        });
    }

    /// <summary>Whether the file exists, is complete, and was made from the score with this hash.</summary>
    public static bool IsMadeFrom(string file, byte[] hash) => File.Exists(file) && File.ReadAllBytes(file).AsSpan().EndsWith(hash);
}
