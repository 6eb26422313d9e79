namespace Fernhallow;

/// <summary>Places in and before the wood where the small moments of the village stand. No tree grows there, or hides them.</summary>
public static class Glades
{
    private static readonly Vector2[] _all = [.. TableFile.Read("activities").Where(static r => r.Text("kind") == "Talk")
        .Select(static r => new Vector2(r.Float("x"), r.Float("y"))).Distinct()];

    public static bool Contains(Vector2 at) =>
        Array.Exists(_all, g => ((at - g - new Vector2(0, 0.15f)) / new Vector2(1.2f, 0.6f)).LengthSquared() < 1);

    /// <summary>Whoever stands here is hidden by one, or by the kite that hangs on it, or hides it.</summary>
    public static bool IsInTheWay(Vector2 feet) => Array.Exists(_all, g =>
        (MathF.Abs(feet.X - g.X) < 0.9f && feet.Y - g.Y is > 0 and < 1.4f)
        || (MathF.Abs(feet.X - g.X) < 0.7f && feet.Y - g.Y is > -0.6f and <= 0));

    /// <summary>A tree with its foot here would hide one.</summary>
    public static bool WouldTreeHideGlade(Vector2 at) =>
        Array.Exists(_all, g => MathF.Abs(at.X - g.X) < 1.1f && at.Y < g.Y && at.Y > g.Y - 1.5f);

    /// <summary>A cloud of fog here would drift over one, or over who speaks there.</summary>
    public static bool WouldFogHideGlade(Vector2 at) =>
        Array.Exists(_all, g => MathF.Abs(at.X - g.X) < 2 && at.Y < g.Y + 0.1f && at.Y > g.Y - 1);
}
