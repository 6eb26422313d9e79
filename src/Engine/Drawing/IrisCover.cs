using SkiaSharp;

namespace Fernhallow.Engine;

/// <summary>Closes around a point of the screen like an iris.</summary>
public sealed class IrisCover : CoverEffect
{
    /// <summary>From 0, shut, to 1, out of sight.</summary>
    public float Open { get; set; } = 1;

    /// <summary>The last visible point, from 0 to 1 of the screen.</summary>
    public Vector2 Center { get; set; } = new(0.5f, 0.5f);

    protected override void Cover(Painter painter, Box screen) =>
        painter.FillAround(Center * screen.Size, Open * screen.Size.Length(), Tint);
}
