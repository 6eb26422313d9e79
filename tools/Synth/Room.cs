namespace Fernhallow.Tools;

/// <summary>A small wooden hall: eight ways round it, which feed one another and lose their highs.</summary>
public sealed class Room
{
    private const double Seconds = 1.7;

    private static readonly double[] _ways = [0.0297, 0.0371, 0.0411, 0.0437, 0.0531, 0.0617, 0.0683, 0.0797];

    private readonly double[][] _lines;
    private readonly double[] _keep;
    private readonly double[] _soft = new double[_ways.Length];
    private readonly int[] _at = new int[_ways.Length];
    private readonly double _share;

    public Room(int rate)
    {
        _lines = Array.ConvertAll(_ways, w => new double[(int)(w * rate)]);
        _keep = Array.ConvertAll(_ways, static w => Math.Pow(0.001, w / Seconds));
        _share = 1 - Math.Exp(-Math.Tau * 3600 / rate);
    }

    /// <summary>What comes back from the walls.</summary>
    public double Next(double sample)
    {
        var (sum, heard) = (0.0, 0.0);
        for (var i = 0; i < _lines.Length; i++)
        {
            _soft[i] += (_lines[i][_at[i]] - _soft[i]) * _share;
            sum += _soft[i];
            heard += (i & 1) == 0 ? _soft[i] : -_soft[i];
        }
        for (var i = 0; i < _lines.Length; i++)
        {
            _lines[i][_at[i]] = sample + (_soft[i] - sum * 2 / _lines.Length) * _keep[i];
            if (++_at[i] == _lines[i].Length) _at[i] = 0;
        }
        return heard * 0.35;
    }
}
