namespace Fernhallow.Engine;

/// <summary>Appearance of letters. Lengths are fractions of the font size.</summary>
public sealed record TextStyle
{
    /// <summary>Dark letters without an outline, for a bright background.</summary>
    public static TextStyle Plain { get; } = new();

    public Color Color { get; init; } = Color.Hex("#5A3428");

    /// <summary>Colour of the outline. It is visible only with an <see cref="OutlineWidth"/>.</summary>
    public Color Outline { get; init; } = Color.Hex("#4A2B22");

    public float OutlineWidth { get; init; }

    /// <summary>Distance by which the outline is lower than the letters.</summary>
    public float OutlineDrop { get; init; }

    /// <summary>Colour of the shadow. It is visible only with a <see cref="ShadowOffset"/>.</summary>
    public Color Shadow { get; init; } = new(0, 0, 0, 0.35f);

    /// <summary>Position of the shadow relative to the letters, with y upwards.</summary>
    public Vector2 ShadowOffset { get; init; }
}
