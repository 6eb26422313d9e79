namespace Fernhallow.Tools;

/// <summary>Renders scores: mixes all voices, adds reverb, and gives all sounds of a kind the same loudness.</summary>
public static class ScoreRenderer
{
    /// <summary>
    /// Number of extra samples before the beginning and after the end of a sound file. In a loop they continue the sound.
    /// </summary>
    public const int LoopMargin = 4096;

    private const double RingSeconds = ToneCache.RingSeconds;
    private const double Peak = 0.86;
    public const double MusicLoudness = -18;
    public const double EffectLoudness = -17;
    public const double LoopLoudness = -21;
    private const double Sway = 0.025;
    private const double LimiterSeconds = 0.04;

    /// <summary>
    /// Renders a score to a left and a right channel. Short sounds, and sounds with a place in the world, have only one channel.
    /// </summary>
    public static Samples<double>[] Play(Score score)
    {
        var (left, right) = Render(score);
        Finish(left.GetSpan(), right.GetSpan(), score);
        Samples<double>[] channels = [left, right];
        if (!score.Loops) Trim(channels, score.Rate);
        if (score.IsMono)
        {
            channels = [left];
            ((IDisposable)right).Dispose();
        }
        else if (score.IsMusic || score.Loops)
        {
            CentreStereo(left.GetSpan(), right.GetSpan());
        }
        // a single channel is measured twice, because both ears hear it
        ReadOnlyMemory<double>[] heard = [channels[0].Memory, channels[^1].Memory];
        var loudness = (score.IsMusic, score.Loops) switch
        {
            (true, _) => MusicLoudness - Loudness.Integrated(heard, score.Rate),
            (_, true) => LoopLoudness - Loudness.Integrated(heard, score.Rate),
            _ => EffectLoudness - Loudness.LoudestMoment(heard, score.Rate),
        };
        var gain = Math.Pow(10, loudness / 20);
        if (score.IsMusic) LimitPeaks(left.GetSpan(), right.GetSpan(), Peak / gain, (int)(LimiterSeconds * score.Rate), score.Loops);
        else gain = Math.Min(Peak / channels.Max(static c => MaxAmplitude(c.GetSpan())), gain);
        foreach (var channel in channels)
        {
            foreach (ref var sample in channel.GetSpan()) sample *= gain;
        }
        return channels;
    }

    private static double MaxAmplitude(ReadOnlySpan<double> samples)
    {
        var loudest = 0.0;
        foreach (var sample in samples) loudest = Math.Max(loudest, Math.Abs(sample));
        return loudest;
    }

    /// <summary>Gives both channels the same loudness, because most instruments of a piece may play on one side.</summary>
    private static void CentreStereo(Span<double> left, Span<double> right)
    {
        var (toLeft, toRight) = (Strength(left), Strength(right));
        var average = (toLeft + toRight) / 2;
        foreach (ref var sample in left) sample *= average / toLeft;
        foreach (ref var sample in right) sample *= average / toRight;

        static double Strength(ReadOnlySpan<double> samples)
        {
            var sum = 0.0;
            foreach (var sample in samples) sum += sample * sample;
            return Math.Sqrt(sum);
        }
    }

    /// <summary>Lowers the volume for a moment around very loud chords, so that the rest of the piece can be louder.</summary>
    private static void LimitPeaks(Span<double> left, Span<double> right, double most, int around, bool loops)
    {
        var length = left.Length;
        var loud = new List<(int At, double Share)>();
        for (var i = 0; i < length; i++)
        {
            var loudest = Math.Max(Math.Abs(left[i]), Math.Abs(right[i]));
            if (loudest > most) loud.Add((i, most / loudest));
        }
        if (loops)
        {
            loud = [.. loud.Where(l => l.At >= length - around).Select(l => (l.At - length, l.Share)), .. loud,
                .. loud.Where(l => l.At < around).Select(l => (l.At + length, l.Share))];
        }
        var gains = new double[around + 1];
        for (var near = 0; near <= around; near++)
        {
            // The volume changes in a smooth curve, so that the change isn't heard.
            var progress = 0.5 - 0.5 * Math.Cos(Math.PI * near / around);
            gains[near] = progress * progress;
        }
        for (var (i, first) = (0, 0); i < length && first < loud.Count; i++)
        {
            while (first < loud.Count && loud[first].At < i - around) first++;
            var share = 1.0;
            for (var next = first; next < loud.Count && loud[next].At <= i + around; next++)
                share = Math.Min(share, double.Lerp(loud[next].Share, 1, gains[Math.Abs(loud[next].At - i)]));
            left[i] *= share;
            right[i] *= share;
        }
    }

    private static (Samples<double> Left, Samples<double> Right) Render(Score score)
    {
        var beat = 60 / score.Tempo;
        var length = (int)Math.Round(score.Seconds * score.Rate);
        if (!score.Loops) length += (int)(RingSeconds * score.Rate);
        var (made, madeRight) = (new Samples<double>(length), new Samples<double>(length));
        var left = made.GetSpan();
        var right = madeRight.GetSpan();
        // The fixed seed makes the same sound in each build.
        var chance = new Random(score.Name.Aggregate(17 + score.TakeIndex, static (sum, c) => (sum * 31 + c) & 0xFFFFFF));
        using var toneCache = new ToneCache(length);
        // Notes of music are a little early or late, as if people played them. Short effects are exact, except for their further takes.
        var loose = score.IsMusic ? 0.009 : score.TakeIndex > 0 ? 0.018 : 0;
        var (waves, strongBeat) = (Math.Max(1, Math.Round(score.Beats / 32)), score.Bar > 0 ? score.Bar : 1);
        foreach (var (index, voice) in score.Voices.Index())
        {
            foreach (var note in voice.Notes)
            {
                var seconds = note.Length * beat;
                // The tempo changes a little: the middle of a phrase comes earlier, its end on time.
                var tempoShift = !score.IsMusic
                    ? 0 : Sway * score.Seconds / (Math.Tau * waves) * (1 - Math.Cos(Math.Tau * waves * note.Start / score.Beats)) / -2;
                var late = (chance.NextDouble() + chance.NextDouble() - 1) * loose + note.Rank * 0.013;
                var onBeat = note.Start % strongBeat == 0 ? 1 : note.Start % 1 == 0 ? 0.9 : 0.8;
                var accent = voice.Gain * note.Strength * (loose == 0 ? 1 : onBeat * (0.88 + 0.24 * chance.NextDouble()));
                var start = (int)((note.Start * beat + tempoShift + late) * score.Rate);
                var tone = new Tone(score.Rate, note.Frequency, seconds, chance, Math.Round(note.Strength * 5) / 5);
                if (score.IsMono)
                {
                    Add(left, toneCache.Play(voice.Instrument, tone), start, accent, score.Loops);
                    continue;
                }
                var angle = Math.PI / 4 * (1 + Math.Clamp(voice.Pan, -1, 1));
                var (toLeft, toRight) = (Math.Cos(angle) * accent, Math.Sin(angle) * accent);
                var sound = toneCache.Play(voice.Instrument, tone);
                Add(left, sound, start, toLeft, score.Loops);
                Add(right, Instruments.IsStereo(voice.Instrument) ? toneCache.Play(voice.Instrument, tone)
                    : sound, start, toRight, score.Loops);
            }
            if (!score.Voices.Skip(index + 1).Any(v => v.Instrument == voice.Instrument)) toneCache.Remove(voice.Instrument);
        }
        if (score.IsMono) left.CopyTo(right);
        return (made, madeRight);
    }

    /// <summary>Adds a tone to the mix. In a loop, the part after the end is added to the beginning.</summary>
    private static void Add(Span<double> mix, ReadOnlySpan<float> tone, int start, double gain, bool loops)
    {
        if (loops && start < 0) start += mix.Length;
        for (var at = Math.Max(start, 0); tone.Length > 0; at = 0)
        {
            if (at >= mix.Length)
            {
                if (!loops) return;
                at -= mix.Length;
            }
            var part = mix.Slice(at, Math.Min(tone.Length, mix.Length - at));
            for (var i = 0; i < part.Length; i++) part[i] += tone[i] * gain;
            tone = loops ? tone[part.Length..] : [];
        }
    }

    /// <summary>
    /// Adds reverb, raises high frequencies, and removes those that are too low to hear. A loop starts three seconds early, so that its
    /// beginning contains the reverb of its end.
    /// </summary>
    private static void Finish(Span<double> left, Span<double> right, Score score)
    {
        var (room, length) = (new Reverb(score.Rate), left.Length);
        var (lowLeft, lowRight, share) = (0.0, 0.0, 1 - Math.Exp(-Math.Tau * 35 / score.Rate));
        var (dullLeft, dullRight, dullShare) = (0.0, 0.0, 1 - Math.Exp(-Math.Tau * 3000 / score.Rate));
        var brightness = Math.Pow(10, score.Brightness / 20) - 1;
        var before = score.Loops ? (int)(3 * score.Rate) : 0;
        for (var i = -before; i < length; i++)
        {
            var at = i < 0 ? (i % length + length) % length : i;
            var (nowLeft, nowRight) = (left[at], right[at]);
            if (score.ReverbAmount > 0)
            {
                var (backLeft, backRight) = room.Next(nowLeft, nowRight);
                (nowLeft, nowRight) = (nowLeft + backLeft * score.ReverbAmount, nowRight + backRight * score.ReverbAmount);
            }
            dullLeft += (nowLeft - dullLeft) * dullShare;
            dullRight += (nowRight - dullRight) * dullShare;
            nowLeft += (nowLeft - dullLeft) * brightness;
            nowRight += (nowRight - dullRight) * brightness;
            lowLeft += (nowLeft - lowLeft) * share;
            lowRight += (nowRight - lowRight) * share;
            if (i >= 0) (left[i], right[i]) = (nowLeft - lowLeft, nowRight - lowRight);
        }
    }

    private static void Trim(Samples<double>[] channels, int rate)
    {
        var quiet = channels.Max(static c => MaxAmplitude(c.GetSpan())) * 0.0015;
        var end = channels.Max(c => LastAbove(c.GetSpan(), quiet)) + 1;
        foreach (var channel in channels)
        {
            channel.Truncate(end);
            FadeOut(channel.GetSpan(), rate / 20);
        }
    }

    private static int LastAbove(ReadOnlySpan<double> samples, double quiet)
    {
        var last = samples.Length - 1;
        while (last >= 0 && Math.Abs(samples[last]) <= quiet) last--;
        return last;
    }

    private static void FadeOut(Span<double> tone, int length)
    {
        length = Math.Min(length, tone.Length);
        for (var i = 0; i < length; i++) tone[^(i + 1)] *= i / (double)length;
    }
}
