namespace Fernhallow.Engine;

/// <summary>A colour that multiplies everything it shines on.</summary>
public sealed class Light : IHasTint
{
    public Color Tint { get; set; } = Color.White;
}

/// <summary>The two lights of the world. A renderer without light keeps its own colours at night.</summary>
public static class Lights
{
    public static Light World { get; } = new();

    /// <summary>For what is to be seen in the dusk, too.</summary>
    public static Light Lamps { get; } = new();

    private static readonly ResetAtRestart _reset = new(() => World.Tint = Lamps.Tint = Color.White);
}
