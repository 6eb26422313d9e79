namespace Fernhallow.Tools;

/// <summary>What can play a note. Each adds its tone to a buffer, with a tail that may be longer than the note.</summary>
public static class Instruments
{
    private delegate void Instrument(Span<double> into, double frequency, double seconds, Random chance);

    private static readonly Dictionary<string, Instrument> _all = new()
    {
        ["pluck"] = Pluck,
        ["bell"] = static (into, f, s, _) => Ring(into, f, [(1, 1, 2.2), (2.76, 0.35, 4), (5.4, 0.16, 7), (8.9, 0.06, 11)]),
        ["box"] = static (into, f, s, _) => Ring(into, f, [(1, 1, 2.6), (2, 0.22, 4), (3.01, 0.3, 7), (6.2, 0.08, 14)]),
        ["wood"] = static (into, f, s, _) => Ring(into, f, [(1, 1, 9), (3.9, 0.3, 22), (9.2, 0.1, 45)]),
        ["bass"] = static (into, f, s, _) => Ring(into, f, [(1, 1, 2.4), (2, 0.3, 4.5), (3, 0.08, 9)]),
        ["flute"] = Flute,
        ["pad"] = Pad,
        ["pop"] = static (into, f, s, _) => Sweep(into, f, f * 2.1, 0.06, 26),
        ["drop"] = static (into, f, s, _) => Sweep(into, f * 1.7, f, 0.09, 16),
        ["thump"] = static (into, f, s, _) => Sweep(into, f * 2.4, f, 0.05, 12),
        ["puff"] = Puff,
        ["rustle"] = Rustle,
        ["wind"] = Wind,
        ["bird"] = Bird,
        ["water"] = Water,
        ["cricket"] = Cricket,
    };

    public static string Check(string name) => _all.ContainsKey(name) ? name : throw new FormatException($"there is no instrument \"{name}\"");

    public static void Play(string name, Span<double> into, double frequency, double seconds, Random chance) => _all[name](into, frequency, seconds, chance);

    /// <summary>Sines that fade: each with its multiple of the tone, its strength and its speed of fading.</summary>
    private static void Ring(Span<double> into, double f, ReadOnlySpan<(double Ratio, double Gain, double Decay)> partials)
    {
        foreach (var (ratio, gain, decay) in partials)
        {
            if (f * ratio > WaveFile.Rate * 0.45) continue;
            for (var i = 0; i < into.Length; i++)
            {
                var t = i / (double)WaveFile.Rate;
                var level = gain * Math.Exp(-t * decay);
                if (level < 0.0005) break;
                into[i] += Math.Min(1, t / 0.003) * level * Math.Sin(Math.Tau * f * ratio * t);
            }
        }
    }

    /// <summary>A string: a soft burst of noise that runs round and loses its edge.</summary>
    private static void Pluck(Span<double> into, double f, double seconds, Random chance)
    {
        // The way round is no whole number of samples; an all-pass filter makes up the rest, or high notes would be out of tune.
        var way = WaveFile.Rate / f - 0.5;
        var size = (int)(way - 0.1);
        var rest = (1 - (way - size)) / (1 + (way - size));
        var line = Burst(size, chance);
        var (held, released) = (Loss(f, 2.6), Loss(f, 0.45));
        var (last, lastIn, lastOut) = (0.0, 0.0, 0.0);
        for (var i = 0; i < into.Length; i++)
        {
            var sample = line[i % size];
            into[i] += sample * 1.5 * Math.Min(1, i / (0.004 * WaveFile.Rate));
            var soft = (sample + last) * 0.5 * (i > seconds * WaveFile.Rate ? released : held);
            last = sample;
            lastOut = rest * (soft - lastOut) + lastIn;
            lastIn = soft;
            line[i % size] = lastOut;
        }

        // What is left after one way round, when the tone is to fade to a thousandth in this time.
        static double Loss(double f, double fade) => Math.Pow(0.001, 1 / (f * fade));
    }

    /// <summary>Noise that closes in a ring and swings around zero, as if plucked at a fifth of the string.</summary>
    private static double[] Burst(int size, Random chance)
    {
        var noise = new double[size];
        for (var i = 0; i < size; i++) noise[i] = chance.NextDouble() * 2 - 1;
        var burst = new double[size];
        for (var i = 0; i < size; i++) burst[i] = noise[i] - 0.8 * noise[(i + size / 5) % size];
        var soft = 0.0;
        for (var i = 0; i < size * 2; i++) burst[i % size] = soft += (burst[i % size] - soft) * 0.28;
        var middle = burst.Average();
        var loudest = burst.Max(s => Math.Abs(s - middle));
        return Array.ConvertAll(burst, s => (s - middle) / loudest);
    }

    private static void Flute(Span<double> into, double f, double seconds, Random chance)
    {
        var (phase, air) = (0.0, 0.0);
        for (var i = 0; i < into.Length; i++)
        {
            var t = i / (double)WaveFile.Rate;
            var level = Math.Min(1, t / 0.07) * Math.Exp(-Math.Max(0, t - seconds * 0.9) * 9);
            if (t > seconds && level < 0.001) break;
            phase += f * (1 + 0.0045 * Math.Min(1, t / 0.4) * Math.Sin(Math.Tau * 5.2 * t)) / WaveFile.Rate;
            air = air * 0.7 + (chance.NextDouble() * 2 - 1) * 0.3;
            var x = Math.Tau * phase;
            into[i] += level * (Math.Sin(x) + 0.18 * Math.Sin(2 * x) + 0.07 * Math.Sin(3 * x) + air * 0.05);
        }
    }

    private static void Pad(Span<double> into, double f, double seconds, Random chance)
    {
        foreach (var detune in (ReadOnlySpan<double>)[0.9965, 1, 1.0037])
        {
            for (var i = 0; i < into.Length; i++)
            {
                var t = i / (double)WaveFile.Rate;
                var level = Math.Min(1, t / 0.5) * Math.Exp(-Math.Max(0, t - seconds) * 3.5) / 3;
                if (t > seconds && level < 0.0005) break;
                var x = Math.Tau * f * detune * t;
                into[i] += level * (Math.Sin(x) + 0.35 * Math.Sin(2 * x) + 0.14 * Math.Sin(3 * x) + 0.05 * Math.Sin(4 * x));
            }
        }
    }

    private static void Sweep(Span<double> into, double from, double to, double time, double decay)
    {
        var phase = 0.0;
        for (var i = 0; i < into.Length; i++)
        {
            var t = i / (double)WaveFile.Rate;
            phase += (from + (to - from) * Math.Min(1, t / time)) / WaveFile.Rate;
            into[i] += Math.Min(1, t / 0.002) * Math.Exp(-t * decay) * Math.Sin(Math.Tau * phase);
        }
    }

    /// <summary>A soft cloud of noise; the tone is where it loses its highs.</summary>
    private static void Puff(Span<double> into, double f, double seconds, Random chance)
    {
        var (soft, softer, sharp) = (0.0, 0.0, 1 - Math.Exp(-Math.Tau * f / WaveFile.Rate));
        for (var i = 0; i < into.Length; i++)
        {
            var t = i / (double)WaveFile.Rate;
            soft += ((chance.NextDouble() * 2 - 1) - soft) * sharp;
            softer += (soft - softer) * sharp;
            into[i] += softer * 3 * Math.Min(1, t / 0.012) * Math.Exp(-t * 3.4 / Math.Max(seconds, 0.02));
        }
    }

    private static void Rustle(Span<double> into, double f, double seconds, Random chance)
    {
        for (var start = 0.0; start < seconds; start += 0.014 + chance.NextDouble() * 0.05)
        {
            var at = (int)(start * WaveFile.Rate);
            if (at >= into.Length) break;
            var grain = into[at..Math.Min(into.Length, at + WaveFile.Rate / 12)];
            var swell = Math.Sin(Math.PI * start / seconds);
            var part = new double[grain.Length];
            Puff(part, f * (0.7 + chance.NextDouble()), 0.03, chance);
            for (var i = 0; i < grain.Length; i++) grain[i] += part[i] * (0.3 + 0.7 * swell);
        }
    }

    private static void Wind(Span<double> into, double f, double seconds, Random chance)
    {
        var (soft, softer) = (0.0, 0.0);
        for (var i = 0; i < into.Length; i++)
        {
            var t = i / (double)WaveFile.Rate;
            if (t > seconds + 2) break;
            // Whole swings within the length, so that a loop has no seam.
            var gust = 0.55 + 0.3 * Math.Sin(Math.Tau * t * 2 / seconds) + 0.15 * Math.Sin(Math.Tau * t * 5 / seconds + 1);
            var sharp = 1 - Math.Exp(-Math.Tau * f * (0.6 + gust) / WaveFile.Rate);
            soft += ((chance.NextDouble() * 2 - 1) - soft) * sharp;
            softer += (soft - softer) * sharp;
            var edge = Math.Min(1, t / 2) * Math.Clamp((seconds + 2 - t) / 2, 0, 1);
            into[i] += softer * gust * edge * 2.4;
        }
    }

    private static void Bird(Span<double> into, double f, double seconds, Random chance)
    {
        var start = 0.0;
        for (var chirps = chance.Next(2, 6); chirps > 0; chirps--)
        {
            var (from, bend, length) = (f * (0.94 + chance.NextDouble() * 0.14), 1 + (chance.NextDouble() - 0.4) * 0.35, 0.05 + chance.NextDouble() * 0.09);
            var (at, phase) = ((int)(start * WaveFile.Rate), 0.0);
            for (var i = 0; at + i < into.Length && i < length * WaveFile.Rate; i++)
            {
                var way = i / (length * WaveFile.Rate);
                phase += from * (1 + (bend - 1) * way + 0.03 * Math.Sin(way * 20)) / WaveFile.Rate;
                into[at + i] += Math.Sin(Math.PI * way) * Math.Sin(Math.Tau * phase) * 0.8;
            }
            start += length + 0.03 + chance.NextDouble() * 0.06;
        }
    }

    private static void Cricket(Span<double> into, double f, double seconds, Random chance)
    {
        for (var start = 0.0; start < seconds; start += 0.42 + chance.NextDouble() * 0.25)
        {
            for (var pulse = 0; pulse < 4; pulse++)
            {
                var at = (int)((start + pulse * 0.034) * WaveFile.Rate);
                var length = (int)(0.024 * WaveFile.Rate);
                for (var i = 0; i < length && at + i < into.Length; i++)
                {
                    var swell = Math.Sin(Math.PI * i / length);
                    into[at + i] += swell * swell * (0.4 + 0.2 * pulse) * Math.Sin(Math.Tau * f * i / WaveFile.Rate);
                }
            }
        }
    }

    private static void Water(Span<double> into, double f, double seconds, Random chance)
    {
        for (var start = 0.0; start < seconds; start += 0.03 + chance.NextDouble() * 0.09)
        {
            var at = (int)(start * WaveFile.Rate);
            if (at >= into.Length) break;
            var drop = new double[Math.Min(into.Length - at, WaveFile.Rate / 8)];
            var tone = f * (0.6 + chance.NextDouble());
            Sweep(drop, tone, tone * 1.6, 0.05, 34);
            var level = 0.15 + chance.NextDouble() * 0.3;
            for (var i = 0; i < drop.Length; i++) into[at + i] += drop[i] * level;
        }
    }
}
