using SkiaSharp;

namespace Fernhallow.Engine;

/// <summary>A part of a page as it lies on the screen.</summary>
internal readonly record struct DrawnQuad(
    AtlasPage Page, SKRect Region, SKPoint TopLeft, SKPoint TopRight, SKPoint BottomLeft, SKPoint BottomRight, uint Color);
