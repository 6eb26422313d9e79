namespace Fernhallow;

/// <summary>Butterfly that flutters around its first position.</summary>
public sealed class Butterfly : Component
{
    private SceneObject[] _wings = [];
    private Vector2 _home;
    private float _phase;

    /// <summary>How far the butterfly flies from its first position, in world units.</summary>
    public float Reach { get; init; } = 0.9f;

    public Color Color { get; init; } = Color.White;

    protected override void OnCreated()
    {
        _home = Owner.Position;
        _phase = _home.X * 3 + _home.Y * 5;
        Owner.Transform.Scale = new Vector2(0.8f);
        foreach (var sprite in DrawnGroups.AddSprites(Owner, "butterfly-a"))
        {
            sprite.Order = 1; // the butterfly flies in front of the plants around it
            if (sprite.Owner.Name != "body") sprite.Tint = Color;
        }
        _wings = [.. Owner.Children.Where(part => part.Name.StartsWith("wing", StringComparison.Ordinal))];
    }

    protected override void OnFrame()
    {
        // Several waves whose periods don't fit together make the flight look random.
        // A float would be too coarse in a game that runs for days.
        var time = Time.Seconds * 0.6 + _phase;
        var offset = new Vector2(
            (float)(Math.Sin(time) + 0.5 * Math.Sin(time * 2.7)), (float)(0.5 * Math.Sin(time * 1.7) + 0.25 * Math.Sin(time * 4.1)));
        Owner.Position = _home + offset * Reach;
        Owner.Transform.Angle = 12 * (float)Math.Cos(time * 1.7);
        var open = 0.35f + 0.65f * (float)Math.Abs(Math.Sin(Time.Seconds * 11 + _phase));
        foreach (var wing in _wings) wing.Transform.Scale = new Vector2(open, 1);
    }
}
