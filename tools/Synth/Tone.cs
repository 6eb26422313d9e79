namespace Fernhallow.Tools;

/// <summary>Plays a tone by adding it to a buffer. The buffer is some seconds longer than the note, so that the tone can fade.</summary>
public delegate void Instrument(Span<double> into, Tone tone);

/// <param name="Rate">Samples in a second.</param>
/// <param name="Seconds">Length of the note. Its tone may be heard longer.</param>
/// <param name="Strength">1 for a normal stroke. Softer strokes also sound duller.</param>
public readonly record struct Tone(int Rate, double Frequency, double Seconds, Random Chance, double Strength = 1)
{
    /// <summary>Random number from -1 to 1.</summary>
    public double Noise() => Chance.NextDouble() * 2 - 1;

    public double RandomBetween(double low, double high) => low + (high - low) * Chance.NextDouble();

    /// <summary>
    /// Factor for a low-pass filter with one pole that weakens the sound above a frequency. With each new sample, the filter's output moves
    /// towards the sample by this share of the difference.
    /// </summary>
    public double Share(double frequency) => 1 - Math.Exp(-Math.Tau * Math.Min(frequency, Rate * 0.45) / Rate);
}
