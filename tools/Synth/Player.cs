namespace Fernhallow.Tools;

/// <summary>Plays a score: all voices together, in a room, as loud as it may be.</summary>
public static class Player
{
    private const double TailSeconds = 3;
    private const double Peak = 0.86;

    private static readonly (int Delay, double Back)[] _echoes = [(1051, 0.78), (1187, 0.76), (1291, 0.74), (1423, 0.72)];
    private static readonly int[] _blurs = [223, 557];

    public static double[] Play(Score score)
    {
        var beat = 60 / score.Tempo;
        var length = (int)(score.Beats * beat * WaveFile.Rate);
        var mix = new double[length + (int)(TailSeconds * WaveFile.Rate)];
        var chance = new Random(score.Name.Aggregate(17, static (sum, c) => sum * 31 + c & 0xFFFFFF)); // the same sound from each build
        foreach (var voice in score.Voices)
        {
            foreach (var note in voice.Notes.Where(static n => n.Frequency > 0))
            {
                var start = (int)(note.Start * beat * WaveFile.Rate);
                var tone = new double[Math.Min(mix.Length - start, (int)((note.Length * beat + TailSeconds) * WaveFile.Rate))];
                Instruments.Play(voice.Instrument, tone, note.Frequency, note.Length * beat, chance);
                var gain = voice.Gain * (0.88 + chance.NextDouble() * 0.24); // nobody plays every note alike
                for (var i = 0; i < tone.Length; i++) mix[start + i] += tone[i] * gain;
            }
        }
        AddRoom(mix, score.Room);
        var made = score.Loops ? Wrap(mix, length) : Trim(mix);
        var loudest = made.Max(Math.Abs);
        for (var i = 0; i < made.Length; i++) made[i] *= Peak / Math.Max(loudest, 1e-9);
        return made;
    }

    /// <summary>What rings on after the end is heard again at the beginning.</summary>
    private static double[] Wrap(double[] mix, int length)
    {
        var loop = mix[..length];
        for (var i = length; i < mix.Length; i++) loop[(i - length) % length] += mix[i];
        return loop;
    }

    private static double[] Trim(double[] mix)
    {
        var quiet = mix.Max(Math.Abs) * 0.003;
        var end = Array.FindLastIndex(mix, s => Math.Abs(s) > quiet) + 1;
        var made = mix[..Math.Max(end, 1)];
        var fade = Math.Min(made.Length, WaveFile.Rate / 100);
        for (var i = 0; i < fade; i++) made[^(i + 1)] *= i / (double)fade;
        return made;
    }

    private static void AddRoom(double[] mix, double amount)
    {
        if (amount <= 0) return;
        var wet = new double[mix.Length];
        foreach (var (delay, back) in _echoes)
        {
            var line = new double[mix.Length];
            var soft = 0.0; // walls of wood and leaves keep the highs
            for (var i = 0; i < mix.Length; i++)
            {
                if (i >= delay) soft += (line[i - delay] - soft) * 0.45;
                line[i] = mix[i] + soft * back;
                wet[i] += i >= delay ? line[i - delay] / _echoes.Length : 0;
            }
        }
        foreach (var delay in _blurs)
        {
            var blurred = new double[mix.Length];
            for (var i = 0; i < mix.Length; i++) blurred[i] = -0.6 * wet[i] + (i >= delay ? wet[i - delay] + 0.6 * blurred[i - delay] : 0);
            wet = blurred;
        }
        for (var i = 0; i < mix.Length; i++) mix[i] += wet[i] * amount;
    }
}
