namespace Fernhallow.Tools;

/// <summary>One tone, in beats from the beginning. In a chord the higher ranks follow a little later, as fingers do.</summary>
public readonly record struct Note(double Start, double Length, double Frequency, int Rank, double Strength);

/// <summary>Everything that one instrument plays.</summary>
/// <param name="Seat">From -1, left, to 1.</param>
public sealed record Voice(string Instrument, double Gain, double Seat, List<Note> Notes);
