namespace Fernhallow.Tools;

/// <summary>
/// Measures as broadcasters do: ears hear the middle and the highs better than the lows, and pauses don't count. In decibels below full
/// scale (LUFS).
/// </summary>
public static class Loudness
{
    private const double Offset = -0.691;

    /// <summary>Of a whole piece.</summary>
    public static double Whole(double[][] channels, int rate)
    {
        var powers = Windows(channels, rate, 0.4, 0.1).Where(static p => Decibels(p) > -70).ToList();
        if (powers.Count == 0) return -100;
        var gate = Decibels(powers.Average()) - 10;
        return Decibels(powers.Where(p => Decibels(p) > gate).Average());
    }

    /// <summary>Of the loudest quarter of a second, which is what one notices of a short sound.</summary>
    public static double Loudest(double[][] channels, int rate) => Decibels(Windows(channels, rate, 0.25, 0.025).DefaultIfEmpty().Max());

    private static double Decibels(double power) => Offset + 10 * Math.Log10(power + 1e-12);

    private static IEnumerable<double> Windows(double[][] channels, int rate, double seconds, double step)
    {
        var (size, hop) = ((int)(seconds * rate), (int)(step * rate));
        var sums = new double[channels[0].Length / hop + 1];
        foreach (var channel in channels)
        {
            var heard = Weigh(channel, rate);
            for (var i = 0; i < heard.Length; i++) sums[i / hop] += heard[i] * heard[i];
        }
        var hops = size / hop;
        if (sums.Length <= hops)
        {
            yield return sums.Sum() / size;
            yield break;
        }
        for (var i = 0; i + hops <= sums.Length; i++) yield return sums.AsSpan(i, hops).ToArray().Sum() / size;
    }

    /// <summary>A shelf that lifts the highs by 4 dB, as a head does, and a cut below what is heard.</summary>
    private static double[] Weigh(double[] samples, int rate)
    {
        var k = Math.Tan(Math.PI * 1681.974450955533 / rate);
        var (vh, q) = (Math.Pow(10, 3.999843853973347 / 20), 0.7071752369554196);
        var vb = Math.Pow(vh, 0.4996667741545416);
        var a0 = 1 + k / q + k * k;
        var shelf = Filter(samples, (vh + vb * k / q + k * k) / a0,
            2 * (k * k - vh) / a0, (vh - vb * k / q + k * k) / a0, 2 * (k * k - 1) / a0, (1 - k / q + k * k) / a0);
        k = Math.Tan(Math.PI * 38.13547087602444 / rate);
        q = 0.5003270373238773;
        a0 = 1 + k / q + k * k;
        return Filter(shelf, 1, -2, 1, 2 * (k * k - 1) / a0, (1 - k / q + k * k) / a0);
    }

    private static double[] Filter(double[] samples, double b0, double b1, double b2, double a1, double a2)
    {
        var made = new double[samples.Length];
        var (x1, x2, y1, y2) = (0.0, 0.0, 0.0, 0.0);
        for (var i = 0; i < samples.Length; i++)
        {
            var y = b0 * samples[i] + b1 * x1 + b2 * x2 - a1 * y1 - a2 * y2;
            (x2, x1, y2, y1) = (x1, samples[i], y1, y);
            made[i] = y;
        }
        return made;
    }
}
