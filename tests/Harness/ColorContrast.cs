using SkiaSharp;

namespace Fernhallow.Tests;

/// <summary>Measures how well two colours can be distinguished, as the accessibility guidelines for the web define it.</summary>
internal static class ColorContrast
{
    /// <summary>Returns the contrast of two luminances, from 1 to 21.</summary>
    internal static double Between(double luminance, double other) =>
        (Math.Max(luminance, other) + 0.05) / (Math.Min(luminance, other) + 0.05);

    /// <summary>Returns the luminance of a colour, from 0 for black to 1 for white.</summary>
    internal static double Luminance(SKColor color)
    {
        return 0.2126 * Linear(color.Red) + 0.7152 * Linear(color.Green) + 0.0722 * Linear(color.Blue);

        static double Linear(byte channel) => channel <= 10 ? channel / 255.0 / 12.92 : Math.Pow((channel / 255.0 + 0.055) / 1.055, 2.4);
    }
}
