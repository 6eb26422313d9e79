namespace Fernhallow.Tools;

/// <summary>Plays a score: all voices together, in a room, and as loud as every other sound.</summary>
public static class Player
{
    private const double RingSeconds = 4;
    private const double Peak = 0.84;
    private const double Loudness = 0.11;

    public static short[] Play(Score score)
    {
        var mix = Perform(score);
        var length = score.Loops ? (int)(score.Beats * 60 / score.Tempo * score.Rate) : mix.Length;
        mix = Finish(mix, length, score);
        if (!score.Loops) mix = Trim(mix, score.Rate);
        var gain = Math.Min(Peak / mix.Max(Math.Abs), Loudness / Loudest(mix, score.Rate));
        return Array.ConvertAll(mix, s => (short)Math.Round(s * gain * short.MaxValue));
    }

    private static double[] Perform(Score score)
    {
        var beat = 60 / score.Tempo;
        var length = (int)(score.Beats * beat * score.Rate);
        var mix = new double[score.Loops ? length : length + (int)(RingSeconds * score.Rate)];
        var chance = new Random(score.Name.Aggregate(17, static (sum, c) => (sum * 31 + c) & 0xFFFFFF)); // the same sound from each build
        // Nobody plays like a clock, but a short effect has to.
        var loose = score.Group == "MUSIC" ? 0.011 : 0;
        foreach (var voice in score.Voices)
        {
            foreach (var note in voice.Notes)
            {
                var seconds = note.Length * beat;
                var tone = new double[Math.Min((int)((seconds + RingSeconds) * score.Rate), mix.Length)];
                Instruments.Play(voice.Instrument, tone, new Tone(score.Rate, note.Frequency, seconds, chance));
                FadeOut(tone, score.Rate / 20);
                var late = (chance.NextDouble() + chance.NextDouble() - 1) * loose + note.Rank * 0.014;
                var accent = loose == 0 ? 1 : (note.Start % 1 == 0 ? 1 : 0.84) * (0.86 + 0.28 * chance.NextDouble());
                Add(mix, tone, (int)((note.Start * beat + late) * score.Rate), voice.Gain * accent, score.Loops);
            }
        }
        return mix;
    }

    /// <summary>What rings on after the end of a loop is heard at its beginning.</summary>
    private static void Add(double[] mix, ReadOnlySpan<double> tone, int start, double gain, bool loops)
    {
        if (loops && start < 0) start += mix.Length;
        for (var at = Math.Max(start, 0); tone.Length > 0; at = 0)
        {
            var part = mix.AsSpan(at, Math.Min(tone.Length, mix.Length - at));
            for (var i = 0; i < part.Length; i++) part[i] += tone[i] * gain;
            tone = loops ? tone[part.Length..] : [];
        }
    }

    /// <summary>Adds the room and takes away what is too low to hear. A loop is heard from a little before, so that its beginning hears its end.</summary>
    private static double[] Finish(double[] mix, int length, Score score)
    {
        var made = new double[length];
        var room = new Room(score.Rate);
        var (low, share) = (0.0, 1 - Math.Exp(-Math.Tau * 35 / score.Rate));
        var before = score.Loops ? (int)(RingSeconds * score.Rate) : 0;
        for (var i = -before; i < length; i++)
        {
            var dry = mix[i < 0 ? (i % length + length) % length : i];
            var wet = dry + (score.Room > 0 ? room.Next(dry) * score.Room : 0);
            low += (wet - low) * share;
            if (i >= 0) made[i] = wet - low;
        }
        return made;
    }

    private static double[] Trim(double[] mix, int rate)
    {
        var quiet = mix.Max(Math.Abs) * 0.002;
        var made = mix[..(Array.FindLastIndex(mix, s => Math.Abs(s) > quiet) + 1)];
        FadeOut(made, rate / 30);
        return made;
    }

    private static void FadeOut(double[] tone, int length)
    {
        length = Math.Min(length, tone.Length);
        for (var i = 0; i < length; i++) tone[^(i + 1)] *= i / (double)length;
    }

    /// <summary>The loudest quarter of a second, as ears hear it: lows count less.</summary>
    private static double Loudest(double[] mix, int rate)
    {
        var window = rate / 4;
        var (low, share, sum, most) = (0.0, 1 - Math.Exp(-Math.Tau * 250 / rate), 0.0, 1e-12);
        var powers = new double[mix.Length];
        for (var i = 0; i < mix.Length; i++)
        {
            low += (mix[i] - low) * share;
            var heard = mix[i] - low * 0.8;
            powers[i] = heard * heard;
            sum += powers[i] - (i >= window ? powers[i - window] : 0);
            most = Math.Max(most, sum);
        }
        return Math.Sqrt(most / window);
    }
}
