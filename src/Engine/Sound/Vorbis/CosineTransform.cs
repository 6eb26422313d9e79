namespace Fernhallow.Engine;

/// <summary>Converts a spectrum to twice as many samples, which are blended with those of the blocks before and after it.</summary>
internal sealed class CosineTransform
{
    private readonly int _half;
    private readonly float[] _real;
    private readonly float[] _imaginary;
    private readonly int[] _swaps;
    private readonly (float Cos, float Sin)[] _turns;
    private readonly (float Cos, float Sin)[] _twists;

    /// <param name="length">Length of the spectrum. Must be a power of two.</param>
    internal CosineTransform(int length)
    {
        _half = length / 2;
        (_real, _imaginary) = (new float[_half], new float[_half]);
        var width = int.Log2(_half);
        _swaps = [.. Enumerable.Range(0, _half).Select(i => Enumerable.Range(0, width).Sum(bit => (i >> bit & 1) << (width - 1 - bit)))];
        _turns = [.. Enumerable.Range(0, Math.Max(1, _half / 2)).Select(i => Turn(i / (double)_half))];
        _twists = [.. Enumerable.Range(0, _half).Select(i => Turn((i + 0.125) / (2 * length)))];
    }

    /// <param name="spectrum">Spectrum to convert. Its content is overwritten.</param>
    internal void Apply(Span<float> spectrum, Span<float> samples)
    {
        var length = _half * 2;
        for (var i = 0; i < _half; i++)
        {
            var ((cos, sin), a, b) = (_twists[i], spectrum[2 * i], spectrum[length - 1 - 2 * i]);
            var to = _swaps[i];
            (_real[to], _imaginary[to]) = (a * cos - b * sin, a * sin + b * cos);
        }
        Transform();
        for (var i = 0; i < _half; i++)
        {
            var ((cos, sin), a, b) = (_twists[i], _real[i], _imaginary[i]);
            spectrum[2 * i] = a * cos - b * sin;
            spectrum[length - 1 - 2 * i] = -(a * sin + b * cos);
        }
        // The remaining samples are mirrored: in the first half with the opposite sign, in the second half with the same sign.
        for (var i = 0; i < _half; i++)
        {
            samples[i] = spectrum[_half + i];
            samples[length - 1 - i] = -spectrum[_half + i];
            samples[length + i] = -spectrum[_half - 1 - i];
            samples[2 * length - 1 - i] = -spectrum[_half - 1 - i];
        }
    }

    private static (float Cos, float Sin) Turn(double part) => ((float)Math.Cos(Math.Tau * part), (float)-Math.Sin(Math.Tau * part));

    /// <summary>Calculates a fast Fourier transform. The input must be in the order of <c>_swaps</c>.</summary>
    private void Transform()
    {
        for (var size = 1; size < _half; size *= 2)
        {
            var stride = _half / (2 * size);
            for (var start = 0; start < _half; start += 2 * size)
            {
                for (var i = 0; i < size; i++)
                {
                    var ((cos, sin), low, high) = (_turns[i * stride], start + i, start + i + size);
                    var real = _real[high] * cos - _imaginary[high] * sin;
                    var imaginary = _real[high] * sin + _imaginary[high] * cos;
                    (_real[high], _imaginary[high]) = (_real[low] - real, _imaginary[low] - imaginary);
                    (_real[low], _imaginary[low]) = (_real[low] + real, _imaginary[low] + imaginary);
                }
            }
        }
    }
}
