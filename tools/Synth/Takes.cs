/*
 * Renders each distinct note up to three times and then replays one of those takes at random. Play
 * renders into one shared sheet, trims the silent end, and keeps a float copy under instrument,
 * pitch, length and strength. The spans it returns point into kept samples, so use them before
 * Forget or Dispose releases those.
 */
namespace Fernhallow.Tools;

/// <summary>
/// Keeps what was played: a note that comes again is one of its takes, so that a long piece is soon done and still not stiff.
/// </summary>
internal sealed class Takes(int longest) : IDisposable
{
    internal const double RingSeconds = 5;

    private const int Most = 3;
    private const float Unheard = 0.0004f;

    private readonly Dictionary<(string Instrument, double, double, double), List<Samples<float>>> _all = [];
    private Samples<double> _sheet = new(0);

    /// <summary>It has played its last note.</summary>
    internal void Forget(string instrument)
    {
        foreach (var (key, takes) in _all.Where(a => a.Key.Instrument == instrument))
        {
            // A Dictionary allows removal during its own enumeration, but adding here would throw.
            _all.Remove(key);
            takes.ForEach(static t => ((IDisposable)t).Dispose());
        }
    }

    public void Dispose()
    {
        foreach (var instrument in _all.Keys.Select(static k => k.Instrument).ToHashSet()) Forget(instrument);
        ((IDisposable)_sheet).Dispose();
    }

    internal ReadOnlySpan<float> Play(string instrument, Tone tone)
    {
        var key = (instrument, Math.Round(tone.Frequency, 2), Math.Round(tone.Seconds, 3), tone.Strength);
        if (!_all.TryGetValue(key, out var takes)) _all[key] = takes = [];
        if (takes.Count == Most) return takes[tone.Chance.Next(Most)].GetSpan();
        var length = Math.Min((int)((tone.Seconds + RingSeconds) * tone.Rate), longest);
        if (_sheet.GetSpan().Length < length)
        {
            ((IDisposable)_sheet).Dispose();
            _sheet = new(length);
        }
        var sheet = _sheet.GetSpan()[..length];
        sheet.Clear();
        Instruments.Play(instrument, sheet, tone);
        // Must be read before the trimming, which drops the quiet end that tells a finished tone
        // from one cut off by the length limit.
        var isCut = Math.Abs(sheet[^1]) >= Unheard;
        while (length > 1 && Math.Abs(sheet[length - 1]) < Unheard) length--;
        var kept = new Samples<float>(length);
        var take = kept.GetSpan();
        // A cut tone fades over a quarter second, 11025 samples at 44100, others over 4 ms.
        for (var (i, fade) = (0, tone.Rate * (isCut ? 0.25f : 0.004f)); i < length; i++)
            take[i] = (float)sheet[i] * Math.Min(1, (length - i) / fade);
        takes.Add(kept);
        return take;
    }
}
