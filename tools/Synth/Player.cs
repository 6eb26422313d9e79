namespace Fernhallow.Tools;

/// <summary>Plays a score: all voices together, each at its place in a room, and as loud as every other sound.</summary>
public static class Player
{
    /// <summary>What a loop hears of itself before its beginning and after its end, in samples.</summary>
    public const int Edge = 4096;

    private const double RingSeconds = Takes.RingSeconds;
    private const double Peak = 0.86;
    public const double MusicLoudness = -18;
    public const double EffectLoudness = -17;
    public const double LoopLoudness = -21;
    private const double Sway = 0.025;
    private const double HoldSeconds = 0.04;

    /// <summary>Left and right, or a single channel for a sound that has its place in the world or is over at once.</summary>
    public static double[][] Play(Score score)
    {
        var (left, right) = Perform(score);
        var length = score.Loops ? (int)Math.Round(score.Seconds * score.Rate) : left.Length;
        var channels = Finish(left, right, length, score);
        if (!score.Loops) channels = Trim(channels, score.Rate);
        if (score.IsMono) channels = [channels[0]];
        else if (score.IsMusic || score.Loops) Centre(channels);
        double[][] heard = [channels[0], channels[^1]]; // by both ears, also the only one
        var loudness = (score.IsMusic, score.Loops) switch
        {
            (true, _) => MusicLoudness - Loudness.Whole(heard, score.Rate),
            (_, true) => LoopLoudness - Loudness.Whole(heard, score.Rate),
            _ => EffectLoudness - Loudness.Loudest(heard, score.Rate),
        };
        var gain = Math.Pow(10, loudness / 20);
        if (score.IsMusic) Hold(channels, Peak / gain, (int)(HoldSeconds * score.Rate), score.Loops);
        else gain = Math.Min(Peak / channels.Max(static c => c.Max(Math.Abs)), gain);
        foreach (var channel in channels)
        {
            for (var i = 0; i < channel.Length; i++) channel[i] *= gain;
        }
        return channels;
    }

    /// <summary>Players who sit on the left don't make the whole piece lean.</summary>
    private static void Centre(double[][] channels)
    {
        var strength = Array.ConvertAll(channels, static c => Math.Sqrt(c.Sum(static s => s * s)));
        foreach (var (channel, own) in channels.Zip(strength))
        {
            for (var i = 0; i < channel.Length; i++) channel[i] *= strength.Average() / own;
        }
    }

    /// <summary>A few loud chords are held back for a moment; the rest of the piece need not be softer for them.</summary>
    private static void Hold(double[][] channels, double most, int around, bool loops)
    {
        var length = channels[0].Length;
        var share = new double[length];
        Array.Fill(share, 1);
        for (var i = 0; i < length; i++)
        {
            var loudest = channels.Max(c => Math.Abs(c[i]));
            if (loudest <= most) continue;
            for (var near = -around; near <= around; near++)
            {
                var at = loops ? (i + near + length) % length : Math.Clamp(i + near, 0, length - 1);
                // Back in a curve, in which nobody hears a step.
                var way = 0.5 - 0.5 * Math.Cos(Math.PI * near / around);
                share[at] = Math.Min(share[at], double.Lerp(most / loudest, 1, way * way));
            }
        }
        foreach (var channel in channels)
        {
            for (var i = 0; i < length; i++) channel[i] *= share[i];
        }
    }

    private static (double[] Left, double[] Right) Perform(Score score)
    {
        var beat = 60 / score.Tempo;
        var length = (int)Math.Round(score.Seconds * score.Rate);
        var left = new double[score.Loops ? length : length + (int)(RingSeconds * score.Rate)];
        var right = score.IsMono ? left : new double[left.Length];
        // The same sound from each build.
        var chance = new Random(score.Name.Aggregate(17 + score.Take, static (sum, c) => (sum * 31 + c) & 0xFFFFFF));
        var takes = new Takes(left.Length);
        // Nobody plays like a clock, but a short effect has to.
        var loose = score.IsMusic ? 0.009 : score.Take > 0 ? 0.018 : 0;
        var (waves, strongBeat) = (Math.Max(1, Math.Round(score.Beats / 32)), score.Bar > 0 ? score.Bar : 1);
        foreach (var voice in score.Voices)
        {
            foreach (var note in voice.Notes)
            {
                var seconds = note.Length * beat;
                // The tempo breathes: a little on in the middle of a phrase, a little back at its end.
                var breath = !score.IsMusic
                    ? 0 : Sway * score.Seconds / (Math.Tau * waves) * (1 - Math.Cos(Math.Tau * waves * note.Start / score.Beats)) / -2;
                var late = (chance.NextDouble() + chance.NextDouble() - 1) * loose + note.Rank * 0.013;
                var onBeat = note.Start % strongBeat == 0 ? 1 : note.Start % 1 == 0 ? 0.9 : 0.8;
                var accent = voice.Gain * note.Strength * (loose == 0 ? 1 : onBeat * (0.88 + 0.24 * chance.NextDouble()));
                var start = (int)((note.Start * beat + breath + late) * score.Rate);
                var tone = new Tone(score.Rate, note.Frequency, seconds, chance, Math.Round(note.Strength * 5) / 5);
                if (score.IsMono)
                {
                    Add(left, takes.Play(voice.Instrument, tone), start, accent, score.Loops);
                    continue;
                }
                var seat = Math.PI / 4 * (1 + Math.Clamp(voice.Seat, -1, 1));
                var (toLeft, toRight) = (Math.Cos(seat) * accent, Math.Sin(seat) * accent);
                var sound = takes.Play(voice.Instrument, tone);
                Add(left, sound, start, toLeft, score.Loops);
                Add(right, Instruments.IsWide(voice.Instrument) ? takes.Play(voice.Instrument, tone) : sound, start, toRight, score.Loops);
            }
        }
        return (left, right);
    }

    /// <summary>What rings on after the end of a loop is heard at its beginning.</summary>
    private static void Add(double[] mix, ReadOnlySpan<float> tone, int start, double gain, bool loops)
    {
        if (loops && start < 0) start += mix.Length;
        for (var at = Math.Max(start, 0); tone.Length > 0; at = 0)
        {
            if (at >= mix.Length)
            {
                if (!loops) return;
                at -= mix.Length;
            }
            var part = mix.AsSpan(at, Math.Min(tone.Length, mix.Length - at));
            for (var i = 0; i < part.Length; i++) part[i] += tone[i] * gain;
            tone = loops ? tone[part.Length..] : [];
        }
    }

    /// <summary>
    /// Adds the room and takes away what is too low to hear. A loop is heard from a little before, so that its beginning hears its end.
    /// </summary>
    private static double[][] Finish(double[] left, double[] right, int length, Score score)
    {
        var (madeLeft, madeRight) = (new double[length], new double[length]);
        var room = new Room(score.Rate);
        var (lowLeft, lowRight, share) = (0.0, 0.0, 1 - Math.Exp(-Math.Tau * 35 / score.Rate));
        var before = score.Loops ? (int)(3 * score.Rate) : 0;
        for (var i = -before; i < length; i++)
        {
            var at = i < 0 ? (i % length + length) % length : i;
            var (nowLeft, nowRight) = (left[at], right[at]);
            if (score.Room > 0)
            {
                var (backLeft, backRight) = room.Next(nowLeft, nowRight);
                (nowLeft, nowRight) = (nowLeft + backLeft * score.Room, nowRight + backRight * score.Room);
            }
            lowLeft += (nowLeft - lowLeft) * share;
            lowRight += (nowRight - lowRight) * share;
            if (i >= 0) (madeLeft[i], madeRight[i]) = (nowLeft - lowLeft, nowRight - lowRight);
        }
        return [madeLeft, madeRight];
    }

    private static double[][] Trim(double[][] channels, int rate)
    {
        var quiet = channels.Max(static c => c.Max(Math.Abs)) * 0.0015;
        var end = channels.Max(c => Array.FindLastIndex(c, s => Math.Abs(s) > quiet)) + 1;
        return Array.ConvertAll(channels, c =>
        {
            var made = c[..end];
            FadeOut(made, rate / 20);
            return made;
        });
    }

    private static void FadeOut(double[] tone, int length)
    {
        length = Math.Min(length, tone.Length);
        for (var i = 0; i < length; i++) tone[^(i + 1)] *= i / (double)length;
    }
}
