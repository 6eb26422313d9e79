namespace Fernhallow.Engine;

/// <summary>Where an object of the world can be tapped, in its own coordinates. Of several under a finger the one drawn last counts.</summary>
public sealed class TapArea : Component
{
    /// <summary>Corners of a polygon; without any the area is <see cref="Box"/>.</summary>
    public IReadOnlyList<Vector2> Points { get; set; } = [];

    public Box Box { get; set; } = new(new Vector2(-0.5f), new Vector2(0.5f));

    /// <summary>Only the ellipse inside the box.</summary>
    public bool Ellipse { get; set; }

    /// <summary>The front area under a point of the screen.</summary>
    public static TapArea? At(Vector2 screen) => null;
}
