/*
 * Fills the screen with Tint when the inherited Draw finds opacity above zero.
 */
using SkiaSharp;

namespace Fernhallow.Engine;

/// <summary>One colour over everything.</summary>
public sealed class ColorCover : CoverEffect
{
    /// <summary>
    /// Identity, because the rectangle already uses the painter's own coordinates.
    /// </summary>
    protected override void Cover(Painter painter, Box screen) => painter.Fill(screen, Matrix3x2.Identity, Tint);
}
