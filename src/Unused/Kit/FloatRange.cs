namespace Fernhallow;

/// <summary>Range of numbers from <see cref="start"/> to <see cref="end"/>. Both ends are included, also for random values.</summary>
public sealed class FloatRange
{
    public float start;
    public float end;

    public FloatRange() { }

    public FloatRange(float start, float end)
    {
        this.start = start;
        this.end = end;
    }

    public float Lenght => end - start;

    public bool InRange(float value) => start <= value && value <= end;

    public float GetRandomValue() => Dice.Float(start, end);
}
