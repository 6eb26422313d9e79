/*
 * Samples a curve at five steps per part and stores the distance of each sample from the start. At
 * turns progress into such a distance and interpolates between the two samples around it, so both
 * arrays must share their indices.
 */
namespace Fernhallow;

/// <summary>
/// A smooth path through several points. The speed along the path is constant, whatever the distances between the points are.
/// </summary>
internal sealed class SmoothPath
{
    private const int Steps = 5;

    private readonly Vector2[] _samples;
    private readonly float[] _lengths;

    /// <param name="isStraight">Whether straight lines connect the points.</param>
    internal SmoothPath(Vector2[] points, bool isStraight = false)
    {
        var parts = points.Length - 1;
        _samples = new Vector2[parts * Steps + 1];
        _lengths = new float[_samples.Length];
        for (var i = 0; i < _samples.Length; i++)
        {
            // The last sample ends the last part instead of opening a new one: with three points,
            // sample 10 gets part 1 and fraction 1.
            var from = Math.Min(i / Steps, parts - 1);
            var fraction = (i - from * Steps) / (float)Steps;
            _samples[i] = isStraight ? Vector2.Lerp(points[from], points[from + 1], fraction) : Spline(points, from, fraction);
            if (i > 0) _lengths[i] = _lengths[i - 1] + Vector2.Distance(_samples[i - 1], _samples[i]);
        }
    }

    internal float Length => _lengths[^1];

    internal Vector2 At(float progress)
    {
        var length = progress * _lengths[^1];
        // Also covers a path of length 0, whose points all coincide.
        if (length <= 0) return _samples[0];
        for (var i = 1; i < _samples.Length; i++)
        {
            if (_lengths[i] < length) continue;
            return Vector2.Lerp(_samples[i - 1], _samples[i],
                (length - _lengths[i - 1]) / Math.Max(_lengths[i] - _lengths[i - 1], 1e-6f));
        }
        return _samples[^1];
    }

    private static Vector2 Spline(Vector2[] points, int from, float t)
    {
        // Catmull-Rom spline from b to c, where a and d only shape the bend. At the path's ends
        // the missing neighbour is replaced by the end point itself.
        var (a, b, c, d) = (points[Math.Max(0, from - 1)], points[from], points[from + 1], points[Math.Min(points.Length - 1, from + 2)]);
        return 0.5f * (2 * b + (c - a) * t + (2 * a - 5 * b + 4 * c - d) * t * t + (3 * b - a - 3 * c + d) * t * t * t);
    }
}
