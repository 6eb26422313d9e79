namespace Fernhallow.Tools;

/// <summary>
/// Measures loudness with the method of broadcasters, in decibels below full scale (LUFS). Low frequencies count less than others, and
/// pauses don't count.
/// </summary>
public static class Loudness
{
    private const double Offset = -0.691;

    public static double Integrated(double[][] channels, int rate) =>
    Integrated(Array.ConvertAll(channels, static c => (ReadOnlyMemory<double>)c), rate);

    public static double LoudestMoment(double[][] channels, int rate) =>
    LoudestMoment(Array.ConvertAll(channels, static c => (ReadOnlyMemory<double>)c), rate);

    /// <summary>Loudness of a whole piece.</summary>
    public static double Integrated(ReadOnlyMemory<double>[] channels, int rate)
    {
        var powers = Windows(channels, rate, 0.4, 0.1).Where(static p => Decibels(p) > -70).ToList();
        if (powers.Count == 0) return -100;
        var gate = Decibels(powers.Average()) - 10;
        return Decibels(powers.Where(p => Decibels(p) > gate).Average());
    }

    /// <summary>Loudness of the loudest quarter of a second, which is what people notice in a short sound.</summary>
    public static double LoudestMoment(ReadOnlyMemory<double>[] channels, int rate) =>
        Decibels(Windows(channels, rate, 0.25, 0.025).DefaultIfEmpty().Max());

    private static double Decibels(double power) => Offset + 10 * Math.Log10(power + 1e-12);

    private static IEnumerable<double> Windows(ReadOnlyMemory<double>[] channels, int rate, double seconds, double step)
    {
        var (size, hop) = ((int)(seconds * rate), (int)(step * rate));
        var sums = new double[channels[0].Length / hop + 1];
        foreach (var channel in channels)
        {
            // The first filter raises high frequencies by 4 dB, as the shape of a head does. The second filter removes frequencies that are
            // too low to hear.
            var (shelf, cut) = (HighShelf(rate), HighPass(rate));
            var i = 0;
            foreach (var sample in channel.Span)
            {
                var heard = cut.Next(shelf.Next(sample));
                sums[i++ / hop] += heard * heard;
            }
        }
        var hops = size / hop;
        if (sums.Length <= hops)
        {
            yield return sums.Sum() / size;
            yield break;
        }
        for (var i = 0; i + hops <= sums.Length; i++) yield return sums.AsSpan(i, hops).ToArray().Sum() / size;
    }

    private static Filter HighShelf(int rate)
    {
        var k = Math.Tan(Math.PI * 1681.974450955533 / rate);
        var (vh, q) = (Math.Pow(10, 3.999843853973347 / 20), 0.7071752369554196);
        var vb = Math.Pow(vh, 0.4996667741545416);
        var a0 = 1 + k / q + k * k;
        return new((vh + vb * k / q + k * k) / a0,
            2 * (k * k - vh) / a0, (vh - vb * k / q + k * k) / a0, 2 * (k * k - 1) / a0, (1 - k / q + k * k) / a0);
    }

    private static Filter HighPass(int rate)
    {
        var k = Math.Tan(Math.PI * 38.13547087602444 / rate);
        const double q = 0.5003270373238773;
        var a0 = 1 + k / q + k * k;
        return new(1, -2, 1, 2 * (k * k - 1) / a0, (1 - k / q + k * k) / a0);
    }

    /// <summary>Filter that handles one sample at a time. A filtered copy of a whole piece would need a lot of memory.</summary>
    private struct Filter(double b0, double b1, double b2, double a1, double a2)
    {
        private double _x1, _x2, _y1, _y2;

        internal double Next(double x)
        {
            var y = b0 * x + b1 * _x1 + b2 * _x2 - a1 * _y1 - a2 * _y2;
            (_x2, _x1, _y2, _y1) = (_x1, x, _y1, y);
            return y;
        }
    }
}
