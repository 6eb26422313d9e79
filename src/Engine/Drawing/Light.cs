namespace Fernhallow.Engine;

/// <summary>Light whose colour multiplies the colours of everything it shines on.</summary>
public sealed class Light : IHasTint
{
    public Color Tint { get; set; } = Color.White;
}

/// <summary>The two lights of the world. Renderers without a light keep their own colours at night.</summary>
public static class Lights
{
    public static Light World { get; } = new();

    /// <summary>Light for objects that must stay visible at dusk.</summary>
    public static Light Lamps { get; } = new();

    private static readonly ResetAtRestart _reset = new(() => World.Tint = Lamps.Tint = Color.White);
}
