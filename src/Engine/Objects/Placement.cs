namespace Fernhallow.Engine;

/// <summary>A place in the world: position, depth (larger is farther), angle in degrees counter-clockwise, scale.</summary>
public readonly record struct Placement(Vector2 Position, float Depth, float Angle, Vector2 Scale);
