namespace Fernhallow.Engine;

/// <summary>
/// Position, depth, angle and scale in the world. A larger depth is farther away. The angle is in degrees, counter-clockwise.
/// </summary>
public readonly record struct Placement(Vector2 Position, float Depth, float Angle, Vector2 Scale);
