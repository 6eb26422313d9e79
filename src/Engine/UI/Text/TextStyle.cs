namespace Fernhallow.Engine;

/// <summary>How letters are drawn. Lengths are fractions of the text's size.</summary>
public sealed record TextStyle
{
    /// <summary>Dark letters for paper, without an outline.</summary>
    public static TextStyle Plain { get; } = new();

    public Color Color { get; init; } = Color.Hex("#5A3428");

    /// <summary>Colour of the outline; none without a width.</summary>
    public Color Outline { get; init; } = Color.Hex("#4A2B22");

    public float OutlineWidth { get; init; }

    /// <summary>How much lower than the letters their outline lies.</summary>
    public float OutlineDrop { get; init; }

    /// <summary>Colour of the shadow; none without an offset.</summary>
    public Color Shadow { get; init; } = new(0, 0, 0, 0.35f);

    /// <summary>Where the shadow falls, y upwards.</summary>
    public Vector2 ShadowOffset { get; init; }
}
