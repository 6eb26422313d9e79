using SkiaSharp;

namespace Fernhallow.Engine;

/// <summary>A part of a page as it lies on the screen.</summary>
/// <param name="Batch">Those of one number are drawn in one call.</param>
internal readonly record struct DrawnQuad(
    int Batch, AtlasPage Page, SKRect Region, SKPoint TopLeft, SKPoint TopRight, SKPoint BottomLeft, SKPoint BottomRight, uint Color);
