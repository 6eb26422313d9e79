namespace Fernhallow.Tools;

/// <summary>
/// Keeps what was played: a note that comes again is one of its takes, so that a long piece is soon done and still not stiff.
/// </summary>
internal sealed class Takes(int longest)
{
    internal const double RingSeconds = 5;

    private const int Most = 3;
    private const float Unheard = 0.0004f;

    private readonly Dictionary<(string, double, double, double), List<float[]>> _all = [];
    private double[] _sheet = [];

    internal float[] Play(string instrument, Tone tone)
    {
        var key = (instrument, Math.Round(tone.Frequency, 2), Math.Round(tone.Seconds, 3), tone.Strength);
        if (!_all.TryGetValue(key, out var takes)) _all[key] = takes = [];
        if (takes.Count == Most) return takes[tone.Chance.Next(Most)];
        var length = Math.Min((int)((tone.Seconds + RingSeconds) * tone.Rate), longest);
        if (_sheet.Length < length) _sheet = new double[length];
        var sheet = _sheet.AsSpan(0, length);
        sheet.Clear();
        Instruments.Play(instrument, sheet, tone);
        var isCut = Math.Abs(sheet[^1]) >= Unheard;
        while (length > 1 && Math.Abs(sheet[length - 1]) < Unheard) length--;
        var take = new float[length];
        for (var (i, fade) = (0, tone.Rate * (isCut ? 0.25f : 0.004f)); i < length; i++)
            take[i] = (float)sheet[i] * Math.Min(1, (length - i) / fade);
        takes.Add(take);
        return take;
    }
}
