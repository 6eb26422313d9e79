namespace Fernhallow.Engine;

/// <summary>One pass through a sound, in pairs of samples for left and right.</summary>
internal abstract class SoundReader : IDisposable
{
    /// <summary>Begins anew at its end.</summary>
    internal bool Loops { get; set; }

    /// <summary>Where the next pair comes from.</summary>
    internal abstract long Position { get; }

    /// <summary>Whether nothing more will come.</summary>
    internal abstract bool IsOver { get; }

    internal abstract void Seek(long position);

    /// <summary>Gives what is ready, without waiting for a file.</summary>
    /// <returns>The number of pairs.</returns>
    internal abstract int Read(Span<float> pairs);

    /// <summary>Makes more ready. It may take a while and is called from one thread at a time.</summary>
    internal virtual void Fill()
    {
    }

    public virtual void Dispose()
    {
    }
}

/// <summary>A short sound with one channel.</summary>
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
