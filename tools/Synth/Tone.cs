namespace Fernhallow.Tools;

/// <summary>What an instrument is asked to play. It adds its tone to the buffer, which ends some seconds after the note does.</summary>
public delegate void Instrument(Span<double> into, Tone tone);

/// <param name="Rate">Samples a second.</param>
/// <param name="Seconds">How long the note is held; it may ring on.</param>
/// <param name="Strength">1 for an ordinary stroke; a soft one is also duller.</param>
public readonly record struct Tone(int Rate, double Frequency, double Seconds, Random Chance, double Strength = 1)
{
    /// <summary>From -1 to 1.</summary>
    public double Noise() => Chance.NextDouble() * 2 - 1;

    public double RandomBetween(double low, double high) => low + (high - low) * Chance.NextDouble();

    /// <summary>The share that a filter of one pole takes from each new sample to lose what is above a frequency.</summary>
    public double Share(double frequency) => 1 - Math.Exp(-Math.Tau * Math.Min(frequency, Rate * 0.45) / Rate);
}
