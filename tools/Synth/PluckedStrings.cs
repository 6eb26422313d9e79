namespace Fernhallow.Tools;

/// <summary>Plucked strings. A short wave is repeated, and loses some of its high frequencies each time.</summary>
public static class PluckedStrings
{
    private const double High = 2000;
    private const double RingOfHigh = 0.3;

    /// <param name="bright">From 0 for a thumb on a gut string to 1 for a fingernail on a steel string.</param>
    /// <param name="ring">Seconds until a tone of 220 Hz has faded to a thousandth.</param>
    public static Instrument Create(double bright, double ring) => (into, tone) =>
    {
        // The filter weakens the wave's high frequencies each time. Its strength depends on the pitch, so that they fade equally fast in
        // low and high notes.
        var loss = 6.9 / (ring * RingOfHigh * tone.Frequency * Math.Pow(Math.Tau * High / tone.Rate, 2));
        var blend = 1 + 1 / (4 * loss) - Math.Sqrt(Math.Pow(1 + 1 / (4 * loss), 2) - 1);
        // The length of one repetition is the sum of three delays: a whole number of samples, the delay of the filter, and a fraction of a
        // sample in an all-pass filter. Without the fraction, high notes would be out of tune.
        var (period, filterDelay) = (tone.Rate / tone.Frequency, blend / (1 - blend));
        var size = (int)(period - filterDelay - 0.3);
        var fraction = period - filterDelay - size;
        var pass = (1 - fraction) / (1 + fraction);
        var wave = Excite(size, bright, tone);
        var fade = ring * Math.Pow(220 / tone.Frequency, 0.5);
        var keep = Math.Pow(0.001, 1 / (tone.Frequency * fade));
        var keepReleased = Math.Pow(0.001, 1 / (tone.Frequency * Math.Min(fade, 0.9)));
        var release = (int)(tone.Seconds * tone.Rate);
        // starting from 0 would leave a jump in the wave, which would click in each repetition
        var (passIn, passOut) = (wave[^1], wave[^1]);
        var soft = wave[^1];
        for (var (i, at) = (0, 0); i < into.Length; i++)
        {
            var x = wave[at];
            into[i] += x * Math.Min(1, i / (tone.Rate * 0.004));
            soft += (x - soft) * (1 - blend);
            var kept = soft * (i < release ? keep : keepReleased);
            passOut = pass * kept + passIn - pass * passOut;
            passIn = kept;
            wave[at] = passOut;
            if (++at == size) at = 0;
        }
    };

    /// <summary>
    /// The first wave of a string that is plucked at a fifth of its length. It consists of overtones, which the finger softens. Their
    /// phases are random, as in a real room.
    /// </summary>
    private static double[] Excite(int size, double bright, Tone tone)
    {
        var wave = new double[size];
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
                wave[i] += sin * gain;
                (sin, cos) = (sin * turnCos + cos * turnSin, cos * turnCos - sin * turnSin);
            }
        }
        var strength = Math.Sqrt(wave.Average(static s => s * s)) + 1e-9;
        for (var i = 0; i < size; i++) wave[i] *= 0.6 / strength;
        return wave;
    }
}
