namespace Fernhallow.Engine;

/// <summary>Random numbers for the whole game. Tests set the seed.</summary>
public static class Dice
{
    private static Random _source = new();

    public static void Seed(int seed) => _source = new Random(seed);

    /// <summary>
    /// Returns a whole number from <paramref name="from"/> up to, but not including, <paramref name="below"/>. If there is no such number,
    /// returns <paramref name="from"/>.
    /// </summary>
    public static int Int(int from, int below) => from >= below ? from : _source.Next(from, below);

    /// <summary>Returns a number between the bounds, both included.</summary>
    public static float Float(float from, float to) => from + (to - from) * Unit();

    /// <summary>Returns a number from 0 to 1, both included.</summary>
    public static float Unit() => _source.Next(0, 1 << 24) / (float)((1 << 24) - 1);

    /// <summary>Returns a random point in a circle with the radius 1 around (0, 0).</summary>
    public static Vector2 InCircle()
    {
        var angle = Float(0, 2 * MathF.PI);
        return new Vector2(MathF.Cos(angle), MathF.Sin(angle)) * MathF.Sqrt(Unit());
    }

    public static T Pick<T>(IReadOnlyList<T> from) => from[Int(0, from.Count)];

    /// <summary>
    /// Runs a function with random numbers of its own. The game's sequence advances by exactly one number, however many the function uses,
    /// so later random results stay the same.
    /// </summary>
    public static T RunIsolated<T>(Func<T> draw)
    {
        var shared = _source;
        _source = new Random(shared.Next());
        try
        {
            return draw();
        }
        finally
        {
            _source = shared;
        }
    }
}
