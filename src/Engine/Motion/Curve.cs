namespace Fernhallow.Engine;

/// <summary>Smooth curve through several keys. Before the first key and after the last one, its value doesn't change.</summary>
public sealed class Curve(params Curve.Key[] keys)
{
    /// <summary>Point of the curve, with its slope before (<c>In</c>) and after the point (<c>Out</c>).</summary>
    public readonly record struct Key(float Time, float Value, float In = 0, float Out = 0);

    public static Curve Linear { get; } = new(new Key(0, 0, 1, 1), new Key(1, 1, 1, 1));

    public float Evaluate(float time)
    {
        if (keys.Length == 0) return 0;
        if (time <= keys[0].Time) return keys[0].Value;
        for (var i = 1; i < keys.Length; i++)
        {
            if (time >= keys[i].Time) continue;
            var (a, b) = (keys[i - 1], keys[i]);
            var span = b.Time - a.Time;
            var t = (time - a.Time) / span;
            var (t2, t3) = (t * t, t * t * t);
            return (2 * t3 - 3 * t2 + 1) * a.Value + (t3 - 2 * t2 + t) * span * a.Out
                + (3 * t2 - 2 * t3) * b.Value + (t3 - t2) * span * b.In;
        }
        return keys[^1].Value;
    }
}
