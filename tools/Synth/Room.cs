/*
 * Turns a stereo signal into its echoes alone, without the direct sound, so the caller mixes them
 * in. Each call to Next moves all delay lines on by one sample. The state starts silent, and the
 * first echo returns after the shortest delay, about 30 ms.
 */
namespace Fernhallow.Tools;

/// <summary>A small wooden hall: eight ways round it, which feed one another and lose their highs and their boom.</summary>
public sealed class Room
{
    private const double Seconds = 1.5;

    private static readonly double[] _ways = [0.0297, 0.0371, 0.0411, 0.0437, 0.0531, 0.0617, 0.0683, 0.0797];

    private readonly double[][] _lines;
    private readonly double[] _keep;
    private readonly double[] _soft = new double[_ways.Length];
    private readonly int[] _at = new int[_ways.Length];
    private readonly double _share;
    private readonly double _boom;
    private double _lowLeft;
    private double _lowRight;

    public Room(int rate)
    {
        // Lengths round down: 0.0297 s at 44100 Hz gives 1309 samples. A rate below 34 would leave
        // the shortest line empty, and Next would fail.
        _lines = Array.ConvertAll(_ways, w => new double[(int)(w * rate)]);
        _keep = Array.ConvertAll(_ways, static w => Math.Pow(0.001, w / Seconds));
        _share = 1 - Math.Exp(-Math.Tau * 3600 / rate);
        _boom = 1 - Math.Exp(-Math.Tau * 180 / rate);
    }

    /// <summary>What comes back from the walls.</summary>
    public (double Left, double Right) Next(double left, double right)
    {
        _lowLeft += (left - _lowLeft) * _boom;
        _lowRight += (right - _lowRight) * _boom;
        (left, right) = (left - _lowLeft * 0.8, right - _lowRight * 0.8);
        var (sum, heardLeft, heardRight) = (0.0, 0.0, 0.0);
        for (var i = 0; i < _lines.Length; i++)
        {
            var soft = _soft[i] += (_lines[i][_at[i]] - _soft[i]) * _share;
            sum += soft;
            heardLeft += (i & 1) == 0 ? soft : -soft;
            // Left flips the odd lines, right flips 2, 3, 6 and 7, so the two channels differ even
            // for equal input.
            heardRight += (i & 2) == 0 ? soft : -soft;
        }
        for (var i = 0; i < _lines.Length; i++)
        {
            // A lone echo of 1 leaves 0.75 in its own line and -0.25 in the others, before the
            // decay.
            _lines[i][_at[i]] = ((i & 1) == 0 ? left : right) + (_soft[i] - sum * 2 / _lines.Length) * _keep[i];
            if (++_at[i] == _lines[i].Length) _at[i] = 0;
        }
        return (heardLeft * 0.35, heardRight * 0.35);
    }
}
