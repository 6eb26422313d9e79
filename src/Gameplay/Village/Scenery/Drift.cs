namespace Fernhallow;

/// <summary>Moves its object sideways, slowly and forever: at one edge it comes in again at the other.</summary>
public sealed class Drift : Component
{
    /// <summary>Units a second.</summary>
    public float Speed { get; init; } = 0.25f;

    public float From { get; init; } = -14;

    public float To { get; init; } = 14;

    protected override void OnFrame()
    {
        var at = Owner.Position;
        at.X += Speed * Time.Delta;
        if (at.X > To) at.X = From;
        Owner.Position = at;
    }
}
