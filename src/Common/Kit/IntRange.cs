namespace Fernhallow;

/// <summary>
/// Whole numbers from <see cref="start"/> to <see cref="end"/>. The end belongs to the range, but <see cref="GetRandomValue"/> never
/// returns it.
/// </summary>
public sealed class IntRange
{
    public int start;
    public int end;

    public IntRange() { }

    public IntRange(int start, int end)
    {
        this.start = start;
        this.end = end;
    }

    public int Lenght => end - start;

    public bool InRange(int value) => start <= value && value <= end;

    public int GetRandomValue() => Dice.Int(start, end);
}
