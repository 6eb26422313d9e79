namespace Fernhallow.Tools;

/// <summary>One tone, in beats from the beginning.</summary>
public readonly record struct Note(double Start, double Length, double Frequency);

/// <summary>Everything that one instrument plays.</summary>
public sealed record Voice(string Instrument, double Gain, List<Note> Notes);
