namespace Fernhallow;

/// <summary>
/// Places in the forest, or in front of it, for the small scenes (moments) of the village. Trees don't grow there, and don't hide the
/// scenes.
/// </summary>
public static class Glades
{
    private static readonly Vector2[] _all = [.. TableFile.Read("activities").Where(static r => r.Text("kind") == "Talk")
        .Select(static r => new Vector2(r.Float("x"), r.Float("y"))).Distinct()];

    public static bool Contains(Vector2 at) =>
        Array.Exists(_all, g => ((at - g - new Vector2(0, 0.15f)) / new Vector2(1.2f, 0.6f)).LengthSquared() < 1);

    /// <summary>
    /// Whether a character at this position would be in the way of a scene. Either the character would hide the scene, or the scene or a
    /// kite above it would hide the character.
    /// </summary>
    public static bool IsInTheWay(Vector2 feet) => Array.Exists(_all, g =>
        (MathF.Abs(feet.X - g.X) < 0.9f && feet.Y - g.Y is > 0 and < 1.4f)
        || (MathF.Abs(feet.X - g.X) < 0.7f && feet.Y - g.Y is > -0.6f and <= 0));

    /// <summary>Whether a tree with its foot at this position would hide a scene.</summary>
    public static bool WouldTreeHideGlade(Vector2 at) =>
        Array.Exists(_all, g => MathF.Abs(at.X - g.X) < 1.1f && at.Y < g.Y && at.Y > g.Y - 1.5f);

    /// <summary>Whether a cloud of fog at this position would cover a scene or a character who speaks there.</summary>
    public static bool WouldFogHideGlade(Vector2 at) =>
        Array.Exists(_all, g => MathF.Abs(at.X - g.X) < 2 && at.Y < g.Y + 0.1f && at.Y > g.Y - 1);
}
