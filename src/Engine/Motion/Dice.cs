namespace Fernhallow.Engine;

/// <summary>The game's one random source. Tests seed it.</summary>
public static class Dice
{
    private static Random _source = new();

    public static void Seed(int seed) => _source = new Random(seed);

    /// <summary>A whole number from <paramref name="from"/> up to, not including, <paramref name="below"/>; equal bounds give that
    /// number.</summary>
    public static int Int(int from, int below) => from >= below ? from : _source.Next(from, below);

    /// <summary>A number between the bounds, both included.</summary>
    public static float Float(float from, float to) => from + (to - from) * Unit();

    /// <summary>From 0 to 1, both included.</summary>
    public static float Unit() => _source.Next(0, 1 << 24) / (float)((1 << 24) - 1);

    /// <summary>A point in the circle of radius 1 around zero.</summary>
    public static Vector2 InCircle()
    {
        var angle = Float(0, 2 * MathF.PI);
        return new Vector2(MathF.Cos(angle), MathF.Sin(angle)) * MathF.Sqrt(Unit());
    }

    public static T Pick<T>(IReadOnlyList<T> from) => from[Int(0, from.Count)];

    /// <summary>What is drawn in it takes one number of the game's row, and goes on by itself: however much that is, nobody else's luck
    /// changes.</summary>
    public static T RunIsolated<T>(Func<T> draw)
    {
        var row = _source;
        _source = new Random(row.Next());
        try
        {
            return draw();
        }
        finally
        {
            _source = row;
        }
    }
}
