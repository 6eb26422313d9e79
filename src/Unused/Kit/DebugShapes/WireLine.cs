namespace Fernhallow;

/// <summary>One straight line of a wire shape.</summary>
public readonly record struct WireLine(Vector3 From, Vector3 To);
