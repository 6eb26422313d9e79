namespace Fernhallow;

/// <summary>Moves its object slowly sideways. When the object reaches one edge, it starts again at the other.</summary>
public sealed class Drift : Component
{
    /// <summary>Speed in world units per second.</summary>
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
