using System.Globalization;

namespace Fernhallow.Engine;

/// <summary>Colour with components from 0 to 1. The colour values are not multiplied by the opacity.</summary>
public readonly record struct Color(float R, float G, float B, float A = 1)
{
    public static Color White { get; } = new(1, 1, 1);

    public static Color Black { get; } = new(0, 0, 0);

    public static Color Clear { get; } = new(1, 1, 1, 0);

    public Vector4 Vector => new(R, G, B, A);

    /// <summary>Reads a colour such as "#RRGGBB" or "#RRGGBBAA".</summary>
    public static Color Hex(string text)
    {
        var digits = text.AsSpan().TrimStart('#');
        float Part(ReadOnlySpan<char> all, int at) =>
            byte.Parse(all.Slice(at, 2), NumberStyles.HexNumber, CultureInfo.InvariantCulture) / 255f;
        return new Color(Part(digits, 0), Part(digits, 2), Part(digits, 4), digits.Length >= 8 ? Part(digits, 6) : 1);
    }

    public static Color Mix(Color from, Color to, float progress)
    {
        var mixed = from.Vector + (to.Vector - from.Vector) * progress;
        return new Color(mixed.X, mixed.Y, mixed.Z, mixed.W);
    }

    public Color Fade(float opacity) => this with { A = A * opacity };

    public static Color operator *(Color a, Color b) => new(a.R * b.R, a.G * b.G, a.B * b.B, a.A * b.A);

    internal static Color Unpack(uint packed) =>
        new((packed >> 16 & 255) / 255f, (packed >> 8 & 255) / 255f, (packed & 255) / 255f, (packed >> 24) / 255f);

    internal uint Packed =>
        ((uint)ToByte(A) << 24) | ((uint)ToByte(R) << 16) | ((uint)ToByte(G) << 8) | ToByte(B);

    /// <summary>Converts a component, such as an opacity, to a number from 0 to 255.</summary>
    internal static byte ToByte(float part) => (byte)(Math.Clamp(part, 0, 1) * 255 + 0.5f);
}
