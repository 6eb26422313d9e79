namespace Fernhallow.Tools;

/// <summary>
/// Cache of rendered tones for one score. Repeated notes use one of a few different takes. This saves time, and still sounds less
/// mechanical than a single take.
/// </summary>
internal sealed class ToneCache(int longest) : IDisposable
{
    internal const double RingSeconds = 5;

    private const int MaxTakes = 3;
    private const float InaudibleLevel = 0.0004f;

    private readonly Dictionary<(string Instrument, double, double, double), List<Samples<float>>> _all = [];
    private Samples<double> _buffer = new(0);

    /// <summary>Frees the memory of an instrument's tones after its last note.</summary>
    internal void Remove(string instrument)
    {
        foreach (var (key, takes) in _all.Where(a => a.Key.Instrument == instrument))
        {
            _all.Remove(key);
            takes.ForEach(static t => ((IDisposable)t).Dispose());
        }
    }

    public void Dispose()
    {
        foreach (var instrument in _all.Keys.Select(static k => k.Instrument).ToHashSet()) Remove(instrument);
        ((IDisposable)_buffer).Dispose();
    }

    internal ReadOnlySpan<float> Play(string instrument, Tone tone)
    {
        var key = (instrument, Math.Round(tone.Frequency, 2), Math.Round(tone.Seconds, 3), tone.Strength);
        if (!_all.TryGetValue(key, out var takes)) _all[key] = takes = [];
        if (takes.Count == MaxTakes) return takes[tone.Chance.Next(MaxTakes)].GetSpan();
        var length = Math.Min((int)((tone.Seconds + RingSeconds) * tone.Rate), longest);
        if (_buffer.GetSpan().Length < length)
        {
            ((IDisposable)_buffer).Dispose();
            _buffer = new(length);
        }
        var buffer = _buffer.GetSpan()[..length];
        buffer.Clear();
        Instruments.Play(instrument, buffer, tone);
        var isCut = Math.Abs(buffer[^1]) >= InaudibleLevel;
        while (length > 1 && Math.Abs(buffer[length - 1]) < InaudibleLevel) length--;
        var kept = new Samples<float>(length);
        var take = kept.GetSpan();
        for (var (i, fade) = (0, tone.Rate * (isCut ? 0.25f : 0.004f)); i < length; i++)
            take[i] = (float)buffer[i] * Math.Min(1, (length - i) / fade);
        takes.Add(kept);
        return take;
    }
}
