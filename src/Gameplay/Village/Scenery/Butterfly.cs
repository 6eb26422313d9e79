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
        var time = (float)Time.Seconds * 0.6f + _phase;
        var offset = new Vector2(
            MathF.Sin(time) + 0.5f * MathF.Sin(time * 2.7f), 0.5f * MathF.Sin(time * 1.7f) + 0.25f * MathF.Sin(time * 4.1f));
        Owner.Position = _home + offset * Reach;
        Owner.Transform.Angle = 12 * MathF.Cos(time * 1.7f);
        var open = 0.35f + 0.65f * MathF.Abs(MathF.Sin((float)Time.Seconds * 11 + _phase));
        foreach (var wing in _wings) wing.Transform.Scale = new Vector2(open, 1);
    }
}
