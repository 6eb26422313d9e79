namespace Fernhallow.Tools;

/// <summary>Animals and water of the forest as instruments. Each is heard as long as its note.</summary>
public static class Nature
{
    /// <summary>A phrase of whistles, different each time.</summary>
    public static void Bird(Span<double> into, Tone tone)
    {
        var start = 0.0;
        for (var whistles = tone.Chance.Next(3, 7); whistles > 0; whistles--)
        {
            var length = tone.RandomBetween(0.05, 0.16);
            Whistle(into, tone, start, length, tone.Frequency * tone.RandomBetween(0.88, 1.12), tone.RandomBetween(0.78, 1.25),
                tone.RandomBetween(0.4, 1));
            start += length + tone.RandomBetween(0.02, 0.09);
        }
    }

    /// <summary>Two notes that a small bird repeats.</summary>
    public static void Tit(Span<double> into, Tone tone)
    {
        for (var start = 0.0; start < tone.Seconds; start += 0.36)
        {
            Whistle(into, tone, start, 0.11, tone.Frequency * 1.26, 0.97, 0.8);
            Whistle(into, tone, start + 0.16, 0.13, tone.Frequency, 0.98, 1);
        }
    }

    private static void Whistle(Span<double> into, Tone tone, double start, double length, double frequency, double bend, double gain)
    {
        var (at, phase, count) = ((int)(start * tone.Rate), 0.0, length * tone.Rate);
        for (var i = 0; at + i < into.Length && i < count; i++)
        {
            var progress = i / count;
            phase += frequency * (1 + (bend - 1) * progress * progress) / tone.Rate;
            var shape = Math.Sin(Math.PI * progress);
            into[at + i] += shape * shape * Math.Sin(Math.Tau * phase) * gain;
        }
    }

    /// <summary>Two to four short chirps and a pause, repeated. Each has another pitch, so that no steady tone is heard.</summary>
    public static void Cricket(Span<double> into, Tone tone)
    {
        for (var start = 0.0; start < tone.Seconds; start += tone.RandomBetween(0.5, 0.9))
        {
            var (gain, frequency) = (tone.RandomBetween(0.5, 1), tone.Frequency * tone.RandomBetween(0.94, 1.06));
            for (var rub = tone.Chance.Next(3); rub < 4; rub++) Whistle(into, tone, start + rub * 0.05, 0.042, frequency, 0.96, gain);
        }
    }

    /// <summary>Bubbles of water that runs over pebbles.</summary>
    public static void Brook(Span<double> into, Tone tone)
    {
        for (var start = 0.0; start < tone.Seconds; start += -Math.Log(1 - tone.Chance.NextDouble()) * 0.022)
        {
            var at = (int)(start * tone.Rate);
            if (at >= into.Length) break;
            var frequency = tone.Frequency * Math.Pow(2, tone.RandomBetween(-1.2, 1.4));
            WindInstruments.Glide(into[at..], tone with { Frequency = frequency },
                tone.RandomBetween(0.6, 0.9), 0.08, tone.RandomBetween(22, 60), tone.RandomBetween(0.03, 0.3));
        }
    }

    /// <summary>Soft buzz of a bee that comes nearer and flies away.</summary>
    public static void Bee(Span<double> into, Tone tone)
    {
        var (phase, soft, share) = (0.0, 0.0, tone.Share(1100));
        var (wander, sway) = (tone.RandomBetween(0.8, 1.4), tone.RandomBetween(0, 6));
        for (var i = 0; i < into.Length && i < tone.Seconds * tone.Rate; i++)
        {
            var t = i / (double)tone.Rate;
            var near = Math.Sin(Math.PI * t / tone.Seconds);
            phase += tone.Frequency * (
                1 + 0.05 * Math.Sin(Math.Tau * wander * t + sway) + 0.06 * near + 0.01 * Math.Sin(t * 31)) / tone.Rate;
            soft += (phase % 1 * 2 - 1 - soft) * share;
            into[i] += soft * near * near;
        }
    }
}
