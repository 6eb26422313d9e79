namespace Fernhallow.Tools;

/// <summary>
/// One sine wave in the sound of a struck object: its frequency as a multiple of the tone, its volume, and how fast it fades at 440 Hz.
/// </summary>
public readonly record struct Partial(double Ratio, double Gain, double Fade);

/// <summary>
/// Struck instruments such as bars, bells and the piano. Their tones are sums of sine waves that fade, the higher ones faster.
/// </summary>
public static class StruckInstruments
{
    /// <summary>How much weaker the high sine waves are after a soft stroke.</summary>
    private const double Dull = 0.2;

    /// <param name="knock">Volume of the finger or mallet that hits the instrument.</param>
    public static Instrument Create(double softness, double knock, params Partial[] partials) => CreateDamped(softness, knock, 0, partials);

    /// <summary>
    /// Sine waves of a piano's strings. Stiff strings make the high ones a little sharp and short. Each tone has two strings with slightly
    /// different pitches.
    /// </summary>
    public static Partial[] PianoPartials(int count) =>
    [
        new(1.0009, 0.5, 0.8),
        .. Enumerable.Range(1, count).Select(static n => new Partial(
            n * Math.Sqrt(1 + 0.0004 * n * n), Math.Abs(Math.Sin(Math.PI * n / 7.6)) * 2 / Math.Pow(n, 1.35), 0.9 + 0.42 * n)),
    ];

    /// <param name="felt">How fast a damper stops the tone after its note, in e-folds a second. 0 for no damper.</param>
    public static Instrument CreateDamped(double softness, double knock, double felt, params Partial[] partials) => (into, tone) =>
    {
        var speed = Math.Pow(tone.Frequency / 440, 0.55);
        var attack = softness * tone.Rate;
        var end = felt > 0 ? (int)(tone.Seconds * tone.Rate) : int.MaxValue;
        foreach (var (ratio, gain, fade) in partials)
        {
            if (tone.Frequency * ratio > tone.Rate * 0.45) continue;
            // A vector that turns and shrinks is much faster than a sine and a power for each sample.
            var (turnSin, turnCos) = Math.SinCos(Math.Tau * tone.Frequency * ratio / tone.Rate);
            var keep = Math.Exp(-fade * speed / tone.Rate);
            var keepDamped = Math.Exp(-(fade * speed + felt) / tone.Rate);
            var (x, y) = (gain * Math.Pow(tone.Strength, Math.Min(12, ratio - 1) * Dull), 0.0);
            for (var i = 0; i < into.Length && x * x + y * y > 1e-8; i++)
            {
                into[i] += y * Math.Min(1, i / attack);
                var now = i < end ? keep : keepDamped;
                (x, y) = ((x * turnCos - y * turnSin) * now, (x * turnSin + y * turnCos) * now);
            }
        }
        if (knock > 0) NoiseInstruments.Puff(into, tone with { Frequency = 900, Seconds = 0.02 }, knock);
    };
}
