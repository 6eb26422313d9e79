namespace Fernhallow.Tools;

/// <summary>
/// Instruments made of noise, such as wind, leaves and shakers. The pitch of a note is the frequency above which the noise becomes softer.
/// </summary>
public static class NoiseInstruments
{
    public static void Puff(Span<double> into, Tone tone) => Puff(into, tone, 1);

    public static void Puff(Span<double> into, Tone tone, double gain)
    {
        var (soft, softer, share) = (0.0, 0.0, tone.Share(tone.Frequency));
        var fade = Math.Exp(-3.4 / (Math.Max(tone.Seconds, 0.01) * tone.Rate));
        var level = gain * 3;
        for (var i = 0; i < into.Length && level > 1e-4; i++, level *= fade)
        {
            soft += (tone.Noise() - soft) * share;
            softer += (soft - softer) * share;
            into[i] += softer * level * Math.Min(1, i / (0.008 * tone.Rate));
        }
    }

    /// <summary>Seeds in a gourd: high noise that becomes louder for a moment and then fades.</summary>
    public static void Shaker(Span<double> into, Tone tone)
    {
        var (low, soft, under, over) = (0.0, 0.0, tone.Share(3200), tone.Share(7000));
        var length = Math.Clamp(tone.Seconds * 0.5, 0.05, 0.14);
        for (var i = 0; i < into.Length; i++)
        {
            var t = i / (double)tone.Rate / length;
            if (t > 4) break;
            var noise = tone.Noise();
            low += (noise - low) * under;
            soft += (noise - low - soft) * over;
            into[i] += soft * t * Math.Exp(2 - 2 * t * 1.8) * 0.7;
        }
    }

    public static void Rustle(Span<double> into, Tone tone)
    {
        for (var start = 0.0; start < tone.Seconds; start += tone.RandomBetween(0.006, 0.04))
        {
            var at = (int)(start * tone.Rate);
            if (at >= into.Length) break;
            var swell = Math.Sin(Math.PI * start / tone.Seconds);
            Puff(into[at..], tone with { Frequency = tone.Frequency * tone.RandomBetween(0.6, 1.8), Seconds = 0.025 },
                swell * tone.RandomBetween(0.2, 0.9));
        }
    }

    /// <summary>
    /// Wind for loops. Its gusts fit a whole number of times into the note, and its end overlaps its beginning, so that no seam is heard.
    /// </summary>
    public static void Wind(Span<double> into, Tone tone)
    {
        const double edge = 2;
        var (soft, softer, low) = (0.0, 0.0, 0.0);
        var under = tone.Share(tone.Frequency * 0.25);
        for (var i = 0; i < into.Length; i++)
        {
            var t = i / (double)tone.Rate;
            if (t > tone.Seconds + edge) break;
            var swing = Math.Tau * t / tone.Seconds;
            var gust = 0.5 + 0.25 * Math.Sin(swing * 2) + 0.15 * Math.Sin(swing * 5 + 1) + 0.1 * Math.Sin(swing * 11 + 2);
            var share = tone.Share(tone.Frequency * (0.5 + gust));
            soft += (tone.Noise() - soft) * share;
            softer += (soft - softer) * share;
            low += (softer - low) * under;
            into[i] += (softer - low) * (0.35 + gust) * 2 * Math.Sqrt(
                Math.Min(1, t / edge) * Math.Clamp((tone.Seconds + edge - t) / edge, 0, 1));
        }
    }

    /// <summary>Small cracks of a fire in a stove, at random times.</summary>
    public static void Crackle(Span<double> into, Tone tone)
    {
        for (var start = 0.0; start < tone.Seconds; start += -Math.Log(1 - tone.Chance.NextDouble()) * 0.07)
        {
            var at = (int)(start * tone.Rate);
            if (at >= into.Length) break;
            Puff(into[at..],
                tone with { Frequency = tone.Frequency * tone.RandomBetween(0.5, 2), Seconds = tone.RandomBetween(0.002, 0.012) },
                Math.Pow(tone.Chance.NextDouble(), 3));
        }
    }
}
