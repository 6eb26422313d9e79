namespace Fernhallow.Engine;

/// <summary>Decodes packets to samples, block by block.</summary>
internal sealed class VorbisBlocks
{
    private readonly int _channels;
    private readonly (int Size, CosineTransform Transform, float[] Slope)[] _sizes;
    private readonly float[][] _spectra;
    private readonly float[][] _waiting; // second half of the last block, for each channel
    private readonly float[][] _output;
    private readonly float[] _block;
    private readonly bool[] _isHeard;
    private readonly float[]?[] _group;
    private readonly int[] _heights;
    private readonly int _maxPoints;
    private int _last; // size of the last block, 0 before the first block
    private int _plain; // number of samples in the second half of the last block that don't overlap with the next block
    private int _count;

    internal VorbisBlocks(VorbisSetup setup, int channels, int shortSize, int longSize)
    {
        (Setup, _channels) = (setup, channels);
        _sizes = [Of(shortSize), Of(longSize)];
        float[][] Each(int length) => [.. Enumerable.Range(0, channels).Select(_ => new float[length])];
        (_spectra, _waiting, _output, _block) = (Each(longSize / 2), Each(longSize / 2), Each(longSize / 2), new float[longSize]);
        (_isHeard, _group) = (new bool[channels], new float[]?[channels]);
        _maxPoints = setup.Outlines.Max(static o => o.Points);
        _heights = new int[channels * _maxPoints];
    }

    internal VorbisSetup Setup { get; }

    /// <summary>Number of samples that can be read.</summary>
    internal int Ready { get; set; }

    internal void Forget() => Ready = _last = 0;

    /// <summary>Returns the number of samples that the next block makes available.</summary>
    internal int CountNext(VorbisSetup.Mode mode) => _last == 0 ? 0 : (_last + _sizes[mode.IsLong ? 1 : 0].Size) / 4;

    /// <summary>Skips a block. The next block must not be heard either, because both overlap.</summary>
    internal void Skip(VorbisSetup.Mode mode) => (_last, _plain) = (_sizes[mode.IsLong ? 1 : 0].Size, 0);

    /// <summary>Makes the rest of the last block available, if no other block follows.</summary>
    /// <returns>False if there is no rest.</returns>
    internal bool Finish()
    {
        for (var channel = 0; channel < _channels; channel++) _waiting[channel].AsSpan(0, _plain).CopyTo(_output[channel]);
        _count = Ready = _plain;
        _last = _plain = 0;
        return Ready > 0;
    }

    internal void Take(Span<float> into)
    {
        for (var channel = 0; channel < _channels; channel++)
        {
            var from = _output[channel].AsSpan(_count - Ready);
            for (var i = 0; i < into.Length / _channels; i++) into[i * _channels + channel] = from[i];
        }
        Ready -= into.Length / _channels;
    }

    internal void Decode(PacketBits bits, VorbisSetup.Mode mode)
    {
        var (size, transform, _) = _sizes[mode.IsLong ? 1 : 0];
        // The two bits tell the sizes of the blocks before and after.
        _plain = mode.IsLong && (bits.Read(2) & 2) == 0 ? (size - _sizes[0].Size) / 4 : 0;
        ReadSpectra(bits, mode.Plan, size / 2);
        _count = Ready = CountNext(mode);
        for (var channel = 0; channel < _channels; channel++)
        {
            var spectrum = _spectra[channel].AsSpan(0, size / 2);
            if (_isHeard[channel]) Setup.Outlines[mode.Plan.Outlines[mode.Plan.Groups[channel]]].Apply(HeightsOf(channel), spectrum);
            else spectrum.Clear();
            transform.Apply(spectrum, _block);
            if (_last > 0) Overlap(_waiting[channel].AsSpan(0, _last / 2), _block.AsSpan(0, size / 2), _output[channel]);
            _block.AsSpan(size / 2, size / 2).CopyTo(_waiting[channel]);
        }
        _last = size;
    }

    private static (int, CosineTransform, float[]) Of(int size)
    {
        double Rise(int i) => Math.Sin((i + 0.5) / (size / 2) * Math.PI / 2);
        var slope = Enumerable.Range(0, size / 2).Select(i => (float)Math.Sin(Math.PI / 2 * Rise(i) * Rise(i)));
        return (size, new CosineTransform(size / 2), [.. slope]);
    }

    private Span<int> HeightsOf(int channel) => _heights.AsSpan(channel * _maxPoints, _maxPoints);

    private void ReadSpectra(PacketBits bits, VorbisSetup.Plan plan, int length)
    {
        for (var channel = 0; channel < _channels; channel++)
        {
            _isHeard[channel] = Setup.Outlines[plan.Outlines[plan.Groups[channel]]].Read(bits, Setup.Books, HeightsOf(channel));
            _spectra[channel].AsSpan(0, length).Clear();
        }
        for (var group = 0; group < plan.Details.Length; group++)
        {
            var count = 0;
            for (var channel = 0; channel < _channels; channel++)
            {
                if (plan.Groups[channel] == group) _group[count++] = IsCoded(plan, channel) ? _spectra[channel] : null;
            }
            Setup.Details[plan.Details[group]].Read(bits, Setup.Books, _group.AsSpan(0, count), length);
        }
        for (var i = plan.Pairs.Length - 1; i >= 0; i--)
            Decouple(_spectra[plan.Pairs[i].Size].AsSpan(0, length), _spectra[plan.Pairs[i].Angle]);
    }

    /// <summary>
    /// Whether the spectrum of a channel is in the packet. This is also the case for a silent channel if the other channel of its pair can
    /// be heard.
    /// </summary>
    private bool IsCoded(VorbisSetup.Plan plan, int channel)
    {
        if (_isHeard[channel]) return true;
        foreach (var (size, angle) in plan.Pairs)
        {
            if (size == channel && _isHeard[angle] || angle == channel && _isHeard[size]) return true;
        }
        return false;
    }

    /// <summary>Restores two channels that were coded as the louder one and the difference.</summary>
    private static void Decouple(Span<float> sizes, Span<float> angles)
    {
        for (var i = 0; i < sizes.Length; i++)
        {
            var (size, angle) = (sizes[i], angles[i]);
            var other = size > 0 == angle > 0 ? size - angle : size + angle;
            (sizes[i], angles[i]) = angle > 0 ? (size, other) : (other, size);
        }
    }

    /// <summary>Blends two blocks, from the middle of the first one to the middle of the second one.</summary>
    private void Overlap(ReadOnlySpan<float> old, ReadOnlySpan<float> next, Span<float> into)
    {
        var slope = _sizes[Math.Min(old.Length, next.Length) == _sizes[0].Size / 2 ? 0 : 1].Slope;
        var (start, late) = ((old.Length - slope.Length) / 2, (old.Length - next.Length) / 2);
        old[..start].CopyTo(into);
        for (var i = 0; i < slope.Length; i++) into[start + i] = old[start + i] * slope[^(i + 1)] + next[start + i - late] * slope[i];
        next[(start + slope.Length - late)..].CopyTo(into[(start + slope.Length)..]);
    }
}
