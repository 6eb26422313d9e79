namespace Fernhallow;

/// <summary>Water on which rings spread from where it is tapped.</summary>
public sealed class Ripples : TapReaction
{
    private const int Rings = 2;
    private const float Seconds = 1.2f;
    private const float Widest = 1.7f;
    private const float Between = 0.25f;

    /// <summary>Half the size of the water in which a whole ring finds room.</summary>
    private static readonly Vector2 _open = new(0.5f, 0.28f);

    /// <summary>What stands or swims on it lies over the rings.</summary>
    public required SpriteRenderer Water { get; init; }

    protected override void Answer(Vector2 touched)
    {
        var at = touched - Owner.Transform.WorldPosition;
        at /= MathF.Max(1, (at / _open).Length());
        for (var i = 0; i < Rings; i++)
        {
            var look = new SpriteRenderer
            { Sprite = Sprites.Get("fx-ripple"), SortingLayer = Water.SortingLayer, Order = Water.Order, Light = Water.Light };
            var ring = new SceneObject("Ripple") { Position = at, Components = { look } };
            ring.Transform.Scale = Vector2.Zero;
            Owner.Children.Add(ring);
            ring.Transform.ScaleTo(Widest, Seconds, i * Between).With(Ease.OutQuad);
            look.FadeTo(0, Seconds, i * Between).With(Ease.InQuad);
            ring.Destroy(after: Seconds + i * Between);
        }
    }
}
