using SkiaSharp;

namespace Fernhallow.Engine;

/// <summary>Part of an atlas page and its position on the screen.</summary>
/// <param name="Batch">Number of the drawing call. Parts with the same number are drawn together.</param>
internal readonly record struct DrawnQuad(
    int Batch, AtlasPage Page, SKRect Region, SKPoint TopLeft, SKPoint TopRight, SKPoint BottomLeft, SKPoint BottomRight, uint Color);
