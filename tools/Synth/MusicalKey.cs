namespace Fernhallow.Tools;

/// <summary>Key of a piece of music. A minor key counts as the major key with the same tones.</summary>
/// <param name="First">First tone of the major scale, in half tones above c.</param>
public sealed record MusicalKey(int First)
{
    private const int Octave = 12;
    private const int MaxShift = 3; // effects that are shifted further sound like another instrument

    private static readonly int[] _majorScale = [0, 2, 4, 5, 7, 9, 11];

    public static IEnumerable<MusicalKey> All => Enumerable.Range(0, Octave).Select(static t => new MusicalKey(t));

    /// <summary>Returns the key whose scale contains most of the notes, by their length.</summary>
    public static MusicalKey Find(IReadOnlyCollection<Note> notes) =>
        All.MaxBy(key => notes.Where(n => key.Contains(n.HalfTones)).Sum(static n => n.Length))!;

    /// <param name="halfTones">Half tones above any c.</param>
    public bool Contains(int halfTones) => _majorScale.Contains(((halfTones - First) % Octave + Octave) % Octave);

    /// <summary>
    /// Returns the smallest number of half tones by which an effect has to be higher or lower, so that all its notes are in this key. Null
    /// if the effect doesn't fit.
    /// </summary>
    public int? FindShift(IReadOnlyCollection<Note> notes)
    {
        for (var size = 0; size <= MaxShift; size++)
        {
            foreach (var shift in (int[])[size, -size])
            {
                if (notes.All(n => Contains(n.HalfTones + shift))) return shift;
            }
        }
        return null;
    }
}
