namespace Fernhallow;

/// <summary>Numbers from <see cref="start"/> to <see cref="end"/>, both included, also when drawing.</summary>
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
