namespace Fernhallow.Engine;

/// <summary>Distances at the four edges. A single number stands for all of them.</summary>
public readonly record struct Margins(float Left, float Top, float Right, float Bottom)
{
    public static implicit operator Margins(float all) => new(all, all, all, all);

    public Vector2 Sum => new(Left + Right, Top + Bottom);
}
