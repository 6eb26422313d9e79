/*
 * Adds a decaying echo to a stereo signal, one sample per call. Next first cuts the bass of the
 * input, then reads the oldest sample of each delay line, and finally writes input plus mixed
 * echoes back in its place. Filter states and positions carry over between calls, so one instance
 * serves one signal, in order.
 */
namespace Fernhallow.Tools;

/// <summary>Reverb of a small wooden hall. Eight delays feed each other, and lose high and low frequencies.</summary>
public sealed class Reverb
{
    private const double Seconds = 1.5;

    private static readonly double[] _delaySeconds = [0.0297, 0.0371, 0.0411, 0.0437, 0.0531, 0.0617, 0.0683, 0.0797];

    private readonly double[][] _delayLines;
    private readonly double[] _feedback;
    private readonly double[] _lowPassed = new double[_delaySeconds.Length];
    private readonly int[] _positions = new int[_delaySeconds.Length];
    private readonly double _lowPassFactor;
    private readonly double _highPassFactor;
    private double _lowLeft;
    private double _lowRight;

    public Reverb(int rate)
    {
        _delayLines = Array.ConvertAll(_delaySeconds, w => new double[(int)(w * rate)]);
        // An echo falls to a thousandth (-60 dB) after Seconds, whatever its delay: 0.0297 s keeps
        // about 0.87 per pass, 0.0797 s about 0.69.
        _feedback = Array.ConvertAll(_delaySeconds, static w => Math.Pow(0.001, w / Seconds));
        _lowPassFactor = 1 - Math.Exp(-Math.Tau * 3600 / rate);
        _highPassFactor = 1 - Math.Exp(-Math.Tau * 180 / rate);
    }

    /// <summary>Reverb for the next sample of both channels.</summary>
    public (double Left, double Right) Next(double left, double right)
    {
        _lowLeft += (left - _lowLeft) * _highPassFactor;
        _lowRight += (right - _lowRight) * _highPassFactor;
        (left, right) = (left - _lowLeft * 0.8, right - _lowRight * 0.8);
        var (sum, heardLeft, heardRight) = (0.0, 0.0, 0.0);
        for (var i = 0; i < _delayLines.Length; i++)
        {
            // This slot was written one full line length ago, and is overwritten only in the
            // second loop.
            var soft = _lowPassed[i] += (_delayLines[i][_positions[i]] - _lowPassed[i]) * _lowPassFactor;
            sum += soft;
            heardLeft += (i & 1) == 0 ? soft : -soft;
            heardRight += (i & 2) == 0 ? soft : -soft;
        }
        for (var i = 0; i < _delayLines.Length; i++)
        {
            // Needs the complete sum. Subtracting a quarter of it from each line preserves the
            // total energy, so only the feedback factor and the filter make the echoes fade.
            _delayLines[i][_positions[i]] = ((i & 1) == 0 ? left : right) + (_lowPassed[i] - sum * 2 / _delayLines.Length) * _feedback[i];
            if (++_positions[i] == _delayLines[i].Length) _positions[i] = 0;
        }
        return (heardLeft * 0.35, heardRight * 0.35);
    }
}
