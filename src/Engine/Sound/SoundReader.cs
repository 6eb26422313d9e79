namespace Fernhallow.Engine;

/// <summary>Reads a sound from its beginning to its end, in pairs of samples for left and right.</summary>
internal abstract class SoundReader : IDisposable
{
    /// <summary>Whether the sound starts again at its end.</summary>
    internal bool Loops { get; set; }

    /// <summary>Position of the next pair of samples.</summary>
    internal abstract long Position { get; }

    /// <summary>Whether all samples were read.</summary>
    internal abstract bool IsOver { get; }

    internal abstract void Seek(long position);

    /// <summary>Returns the samples that are available, without waiting for a file.</summary>
    /// <returns>Number of pairs.</returns>
    internal abstract int Read(Span<float> pairs);

    /// <summary>Makes more samples available. This may take some time. Only one thread at a time may call it.</summary>
    internal virtual void Fill()
    {
    }

    public virtual void Dispose()
    {
    }
}

/// <summary>Reader for a short sound with one channel.</summary>
internal sealed class SoundInMemory(short[] samples) : SoundReader
{
    private int _at;

    internal override long Position => _at;

    internal override bool IsOver => _at >= samples.Length && (!Loops || samples.Length == 0);

    internal override void Seek(long position) => _at = (int)Math.Clamp(position, 0, samples.Length);

    internal override int Read(Span<float> pairs)
    {
        var count = 0;
        for (; count < pairs.Length / 2 && !IsOver; count++)
        {
            if (_at >= samples.Length) _at = 0;
            pairs[count * 2] = pairs[count * 2 + 1] = samples[_at++] / 32768f;
        }
        return count;
    }
}
