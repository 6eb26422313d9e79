namespace Fernhallow;

/// <summary>Water on which rings spread from the point of a tap.</summary>
public sealed class Ripples : TapReaction
{
    private const int Rings = 2;
    private const float Seconds = 1.2f;
    private const float MaxScale = 1.7f;
    private const float SecondsBetweenRings = 0.25f;

    /// <summary>Half the width and height of the part of the water in which rings start. They don't reach the shore from there.</summary>
    private static readonly Vector2 _open = new(0.5f, 0.28f);

    /// <summary>Sprite of the water. The rings are drawn directly above it, and below the objects on the water.</summary>
    public required SpriteRenderer Water { get; init; }

    protected override void Answer(Vector2 touched)
    {
        var at = touched - Owner.Transform.WorldPosition;
        at /= MathF.Max(1, (at / _open).Length());
        for (var i = 0; i < Rings; i++)
        {
            var renderer = new SpriteRenderer
            { Sprite = Sprites.Get("fx-ripple"), SortingLayer = Water.SortingLayer, Order = Water.Order, Light = Water.Light };
            var ring = new SceneObject("Ripple") { Position = at, Components = { renderer } };
            ring.Transform.Scale = Vector2.Zero;
            Owner.Children.Add(ring);
            ring.Transform.ScaleTo(MaxScale, Seconds, i * SecondsBetweenRings).With(Ease.OutQuad);
            renderer.FadeTo(0, Seconds, i * SecondsBetweenRings).With(Ease.InQuad);
            ring.Destroy(after: Seconds + i * SecondsBetweenRings);
        }
    }
}
