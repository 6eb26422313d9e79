namespace Fernhallow.Bench;

/// <summary>
/// Counts which short sounds are heard over the music on the speakers of a laptop, which can't play low tones. Music hides a sound in all
/// parts of the spectrum in which the music is louder. The rest of the sound has to be loud enough.
/// </summary>
internal sealed class SmallSpeaker
{
    /// <summary>Number of samples that are compared for each sound.</summary>
    internal const int Length = Spectrogram.Size * 3 / 2;

    /// <summary>Number of samples before the beginning of a sound that are compared as well.</summary>
    internal const int Lead = Spectrogram.Size / 4;

    private const double LowestFrequency = 350;
    private const double HighestFrequency = 11000;
    private const double BandWidth = 1.26; // a third of an octave, which is about what the ear can separate
    private const double SilentPower = 1e-2;

    /// <summary>Smallest power of the parts that aren't hidden, compared with all of the music.</summary>
    private const double AudibleShare = 0.1;

    private readonly Dictionary<string, (int Heard, int Count)> _sounds = [];

    /// <summary>Share of the sounds that were heard, from 0 to 1, by name.</summary>
    internal IEnumerable<(string Name, double Heard)> Results =>
        _sounds.OrderBy(static s => s.Key, StringComparer.Ordinal).Select(static s => (s.Key, s.Value.Heard / (double)s.Value.Count));

    /// <param name="sound">Samples of the sound alone.</param>
    /// <param name="music">Samples of the music at the same time.</param>
    internal void Add(string name, double[] sound, double[] music, int rate)
    {
        // Some sounds are loudest at their beginning, others a little later.
        var shares = new[] { 0, Length - Spectrogram.Size }.Select(from =>
            AudibleShareOf(sound[from..(from + Spectrogram.Size)], music[from..(from + Spectrogram.Size)], rate)).ToArray();
        if (shares.Contains(double.PositiveInfinity)) return; // there is a pause in the music
        var (heard, count) = _sounds.GetValueOrDefault(name);
        _sounds[name] = (heard + (shares.Max() > AudibleShare ? 1 : 0), count + 1);
    }

    /// <summary>
    /// Returns the power of the audible parts of a sound, compared with the power of the music. Infinite if there is no music.
    /// </summary>
    private static double AudibleShareOf(double[] sound, double[] music, int rate)
    {
        var (own, other) = (Spectrogram.PowersOf(sound), Spectrogram.PowersOf(music));
        var (audible, total) = (0.0, 0.0);
        for (var low = LowestFrequency; low < HighestFrequency; low *= BandWidth)
        {
            var band = (int)(low * Spectrogram.Size / rate)..(int)(low * BandWidth * Spectrogram.Size / rate);
            var (ownPower, musicPower) = (own[band].Sum(), other[band].Sum());
            if (ownPower > musicPower) audible += ownPower;
            total += musicPower;
        }
        return total < SilentPower ? double.PositiveInfinity : audible / total;
    }
}
