namespace Fernhallow.Tools;

/// <summary>A plucked string: a burst of noise that runs round, and loses its edge each time.</summary>
public static class Strings
{
    private const double Blend = 0.42;

    /// <param name="bright">From 0, a thumb on gut, to 1, a nail on steel.</param>
    /// <param name="ring">Seconds until a tone of 220 has faded to a thousandth.</param>
    public static Instrument Of(double bright, double ring) => (into, tone) =>
    {
        // The round takes a whole number of samples, the share of the blending, and the rest in the all-pass: only so are high notes in tune.
        var period = tone.Rate / tone.Frequency;
        var size = (int)(period - Blend - 0.3);
        var rest = period - Blend - size;
        var pass = (1 - rest) / (1 + rest);
        var line = Excite(size, bright, tone);
        var fade = ring * Math.Pow(220 / tone.Frequency, 0.5);
        var keep = Math.Pow(0.001, 1 / (tone.Frequency * fade));
        var keepReleased = Math.Pow(0.001, 1 / (tone.Frequency * Math.Min(fade, 0.9)));
        var release = (int)(tone.Seconds * tone.Rate);
        var (last, passIn, passOut) = (line[^1], line[^1], line[^1]); // from silence they would tear the ring open, and each round would tick
        for (var (i, at) = (0, 0); i < into.Length; i++)
        {
            var x = line[at];
            into[i] += x * Math.Min(1, i / (tone.Rate * 0.004));
            var soft = ((1 - Blend) * x + Blend * last) * (i < release ? keep : keepReleased);
            last = x;
            passOut = pass * soft + passIn - pass * passOut;
            passIn = soft;
            line[at] = passOut;
            if (++at == size) at = 0;
        }
    };

    private static double[] Excite(int size, double bright, Tone tone)
    {
        var line = new double[size];
        for (var i = 0; i < size; i++) line[i] = tone.Noise();
        // A finger is soft: without this each note begins with a scratch. Twice round, so that the ring closes.
        var (soft, softer, share) = (0.0, 0.0, tone.Share(700 + 2600 * bright + tone.Frequency));
        var noise = line.ToArray();
        for (var i = 0; i < size * 2; i++)
        {
            soft += (noise[i % size] - soft) * share;
            line[i % size] = softer += (soft - softer) * share;
        }
        // Plucked at a fifth of its length: that takes some overtones out and makes it sound like a string.
        var plucked = new double[size];
        for (var i = 0; i < size; i++) plucked[i] = line[i] - 0.8 * line[(i + size - Math.Max(1, size / 5)) % size];
        var middle = plucked.Average();
        var strength = Math.Sqrt(plucked.Average(s => (s - middle) * (s - middle))) + 1e-9;
        for (var i = 0; i < size; i++) plucked[i] = (plucked[i] - middle) * 0.6 / strength;
        return plucked;
    }
}
