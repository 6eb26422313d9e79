namespace Fernhallow;

/// <summary>A color as the files of looks have it: four parts from 0 to 1.</summary>
public readonly record struct SerializableColor(float R, float G, float B, float A)
{
    public Color GetColor => new(R, G, B, A);

    public static implicit operator SerializableColor(Color color) => new(color.R, color.G, color.B, color.A);
}
