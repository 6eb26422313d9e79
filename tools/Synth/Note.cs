namespace Fernhallow.Tools;

/// <summary>
/// A note, with its start and length in beats. In a chord, notes with a higher rank start a little later, as if fingers played them.
/// </summary>
public readonly record struct Note(double Start, double Length, double Frequency, int Rank, double Strength)
{
    /// <summary>Pitch in half tones above c4.</summary>
    public int HalfTones => (int)Math.Round(12 * Math.Log2(Frequency / 440)) + 9;
}

/// <summary>All notes of a score for one instrument.</summary>
/// <param name="Pan">Position from -1 (left) to 1 (right).</param>
public sealed record Voice(string Instrument, double Gain, double Pan, List<Note> Notes);
