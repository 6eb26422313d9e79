namespace Fernhallow.Engine;

/// <summary>Room at the four edges. One number stands for all.</summary>
public readonly record struct Margins(float Left, float Top, float Right, float Bottom)
{
    public static implicit operator Margins(float all) => new(all, all, all, all);

    public Vector2 Sum => new(Left + Right, Top + Bottom);
}
