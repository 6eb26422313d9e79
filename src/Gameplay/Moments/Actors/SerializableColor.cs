namespace Fernhallow;

/// <summary>Colour in the files of looks. Its four components go from 0 to 1.</summary>
public readonly record struct SerializableColor(float R, float G, float B, float A)
{
    public Color GetColor => new(R, G, B, A);

    public static implicit operator SerializableColor(Color color) => new(color.R, color.G, color.B, color.A);
}
