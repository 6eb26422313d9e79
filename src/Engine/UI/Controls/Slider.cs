namespace Fernhallow.Engine;

/// <summary>A number between two ends. Stretches its child "Fill" and moves its child "Handle".</summary>
public sealed class Slider() : ValueControl<float>(0)
{
    public float Min { get; set; }

    public float Max { get; set; } = 1;

    public bool WholeNumbers { get; set; }

    protected override float Allow(float value)
    {
        value = Math.Clamp(value, Min, Math.Max(Min, Max));
        return WholeNumbers ? MathF.Round(value) : value;
    }
}
