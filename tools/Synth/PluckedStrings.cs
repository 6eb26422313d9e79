namespace Fernhallow.Tools;

/// <summary>A plucked string: one round of its swing that runs on, and loses its edge each time.</summary>
public static class PluckedStrings
{
    private const double High = 2000;
    private const double RingOfHigh = 0.3;

    /// <param name="bright">From 0, a thumb on gut, to 1, a nail on steel.</param>
    /// <param name="ring">Seconds until a tone of 220 has faded to a thousandth.</param>
    public static Instrument Create(double bright, double ring) => (into, tone) =>
    {
        // Each round softens the edge a little, so that what lies high fades sooner, in low notes as in high ones.
        var loss = 6.9 / (ring * RingOfHigh * tone.Frequency * Math.Pow(Math.Tau * High / tone.Rate, 2));
        var blend = 1 + 1 / (4 * loss) - Math.Sqrt(Math.Pow(1 + 1 / (4 * loss), 2) - 1);
        // The round takes a whole number of samples, what the softening takes, and the rest in the all-pass: only so are high notes in
        // tune.
        var (period, late) = (tone.Rate / tone.Frequency, blend / (1 - blend));
        var size = (int)(period - late - 0.3);
        var rest = period - late - size;
        var pass = (1 - rest) / (1 + rest);
        var line = Excite(size, bright, tone);
        var fade = ring * Math.Pow(220 / tone.Frequency, 0.5);
        var keep = Math.Pow(0.001, 1 / (tone.Frequency * fade));
        var keepReleased = Math.Pow(0.001, 1 / (tone.Frequency * Math.Min(fade, 0.9)));
        var release = (int)(tone.Seconds * tone.Rate);
        var (passIn, passOut) = (line[^1], line[^1]); // from silence they would tear the ring open, and each round would tick
        var soft = line[^1];
        for (var (i, at) = (0, 0); i < into.Length; i++)
        {
            var x = line[at];
            into[i] += x * Math.Min(1, i / (tone.Rate * 0.004));
            soft += (x - soft) * (1 - blend);
            var kept = soft * (i < release ? keep : keepReleased);
            passOut = pass * kept + passIn - pass * passOut;
            passIn = kept;
            line[at] = passOut;
            if (++at == size) at = 0;
        }
    };

    /// <summary>
    /// The overtones of a string that is plucked at a fifth of its length, softened by the finger. Each begins anywhere, as in a real room.
    /// </summary>
    private static double[] Excite(int size, double bright, Tone tone)
    {
        var line = new double[size];
        var finger = 700 + 2600 * bright + tone.Frequency;
        for (var n = 1; n < size / 2 && n * tone.Frequency < 9000; n++)
        {
            var high = n * tone.Frequency / finger;
            var gain =
                (Math.Abs(Math.Sin(Math.PI * n / 5)) + 0.08) / (Math.Pow(n, 0.7) * (1 + high * high)) * tone.RandomBetween(0.85, 1.15);
            var (sin, cos) = Math.SinCos(tone.RandomBetween(0, Math.Tau));
            var (turnSin, turnCos) = Math.SinCos(Math.Tau * n / size);
            for (var i = 0; i < size; i++)
            {
                line[i] += sin * gain;
                (sin, cos) = (sin * turnCos + cos * turnSin, cos * turnCos - sin * turnSin);
            }
        }
        var strength = Math.Sqrt(line.Average(static s => s * s)) + 1e-9;
        for (var i = 0; i < size; i++) line[i] *= 0.6 / strength;
        return line;
    }
}
