/*
 * Adds tones to a buffer sample by sample, leaving what is already there. Flute and Pad hold for
 * the note's length and then fade, while Glide ignores that length and fades from its start. All
 * stop early once their level is negligible.
 */
namespace Fernhallow.Tools;

/// <summary>Flute and pad, and instruments whose pitch glides.</summary>
public static class WindInstruments
{
    public static void Flute(Span<double> into, Tone tone)
    {
        var (phase, air, share) = (0.0, 0.0, tone.Share(2500));
        for (var i = 0; i < into.Length; i++)
        {
            var t = i / (double)tone.Rate;
            var level = Math.Min(1, t / 0.08) * Math.Exp(-Math.Max(0, t - tone.Seconds * 0.92) * 8);
            // Level is also 0 at the first sample, so without the time check the flute would stop
            // at once.
            if (t > tone.Seconds && level < 0.0005) break;
            phase += tone.Frequency * (1 + 0.004 * Math.Min(1, t / 0.5) * Math.Sin(Math.Tau * 4.8 * t)) / tone.Rate;
            air += (tone.Noise() - air) * share;
            var (sin, cos) = Math.SinCos(Math.Tau * phase);
            // The product sin * cos is half a sine of twice the frequency, so the octave sounds at
            // 0.16.
            into[i] += level * (sin + 0.32 * sin * cos + 0.05 * Math.Sin(Math.Tau * 3 * phase) + air * 0.05);
        }
    }

    /// <summary>Three voices with slightly different pitches, whose brightness changes slowly.</summary>
    public static void Pad(Span<double> into, Tone tone)
    {
        foreach (var detune in (ReadOnlySpan<double>)[0.9968, 1.0004, 1.0035])
        {
            var breath = tone.Chance.NextDouble();
            var (sin, cos) = Math.SinCos(Math.Tau * tone.Chance.NextDouble());
            // Turning a vector by a fixed angle replaces a sine for each sample, which works
            // because a voice's pitch stays constant.
            var (turnSin, turnCos) = Math.SinCos(Math.Tau * tone.Frequency * detune / tone.Rate);
            var (level, bright, fade) = (1.0 / 3, 0.0, Math.Exp(-2.6 / tone.Rate));
            for (var i = 0; i < into.Length && level > 0.0003; i++)
            {
                var t = i / (double)tone.Rate;
                if (t > tone.Seconds) level *= fade;
                if (i % 64 == 0) bright = 0.5 + 0.35 * Math.Sin(Math.Tau * (breath + t * 0.23));
                var rise = Math.Min(1, t / 0.9);
                (sin, cos) = (sin * turnCos + cos * turnSin, cos * turnCos - sin * turnSin);
                // The term sin * (3 - 4 * sin * sin) equals the sine of three times the angle.
                into[i] += level * rise * rise * (sin + bright * (sin * cos + 0.22 * sin * (3 - 4 * sin * sin)));
            }
        }
    }

    /// <summary>A tone that glides to its pitch and fades, for drops, bubbles and drums.</summary>
    public static Instrument Glide(double from, double time, double fade) => (into, tone) => Glide(into, tone, from, time, fade, 1);

    /// <summary>
    /// The pitch starts at from times the tone's frequency; time must be above 0, or the phase
    /// becomes NaN.
    /// </summary>
    public static void Glide(Span<double> into, Tone tone, double from, double time, double fade, double gain)
    {
        var phase = 0.0;
        for (var i = 0; i < into.Length; i++)
        {
            var t = i / (double)tone.Rate;
            var level = gain * Math.Exp(-t * fade);
            if (level < 1e-4) break;
            // With from 2, the pitch begins an octave high and is about 5% sharp after time
            // seconds, as exp(-3) is 0.05.
            phase += tone.Frequency * (1 + (from - 1) * Math.Exp(-t * 3 / time)) / tone.Rate;
            into[i] += Math.Min(1, t / 0.003) * level * Math.Sin(Math.Tau * phase);
        }
    }
}
