namespace Fernhallow.Tools;

/// <summary>
/// Instruments with sustained tones: clarinet, strings and voices. Several players repeat the same wave at slightly different pitches.
/// </summary>
public static class SustainedInstruments
{
    private const int Size = 2048;

    /// <param name="overtones">Volume of each multiple of the tone's frequency, beginning with the tone itself.</param>
    /// <param name="rise">Seconds until the tone has its full volume.</param>
    /// <param name="fall">How fast the tone fades after its note, in e-folds a second.</param>
    /// <param name="players">Number of players who play the same note.</param>
    /// <param name="sway">Largest change of the pitch by the vibrato, as a share of it.</param>
    /// <param name="breath">Volume of the breath.</param>
    public static Instrument Create(double[] overtones, double rise, double fall, int players, double sway, double breath)
    {
        var round = new float[Size + 1];
        for (var i = 0; i <= Size; i++)
        {
            for (var n = 0; n < overtones.Length; n++) round[i] += (float)(overtones[n] * Math.Sin(Math.Tau * (n + 1) * i / Size));
        }
        return (into, tone) =>
        {
            var (air, share) = (0.0, tone.Share(Math.Min(4000, tone.Frequency * 4)));
            for (var player = 0; player < players; player++)
            {
                var (phase, detune) = (tone.Chance.NextDouble(), players == 1 ? 1 : 1 + tone.RandomBetween(-0.0028, 0.0028));
                var (swing, speed) = (tone.RandomBetween(0, Math.Tau), tone.RandomBetween(4.6, 5.6));
                var (level, keep, turn, swell) = (0.0, Math.Exp(-fall / tone.Rate), 0.0, 1.0);
                var late = rise * tone.RandomBetween(0.8, 1.2);
                for (var i = 0; i < into.Length; i++)
                {
                    var t = i / (double)tone.Rate;
                    if (i % 32 == 0) swell = 1 + 0.12 * Math.Sin(Math.PI * Math.Min(1, t / tone.Seconds));
                    if (t < tone.Seconds) level = Math.Min(1, t / late) * swell;
                    else if ((level *= keep) < 0.0003) break;
                    if (i % 32 == 0)
                        turn = tone.Frequency * detune * (
                            1 + sway * Math.Min(1, t / 0.6) * Math.Sin(Math.Tau * speed * t + swing)) / tone.Rate;
                    phase += turn;
                    if (phase >= 1) phase--;
                    var at = phase * Size;
                    var whole = (int)at;
                    var sample = round[whole] + (round[whole + 1] - round[whole]) * (at - whole);
                    if (breath > 0)
                    {
                        air += (tone.Noise() - air) * share;
                        sample += air * breath;
                    }
                    into[i] += sample * level * level / players;
                }
            }
        };
    }
}
