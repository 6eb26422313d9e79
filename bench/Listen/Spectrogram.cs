/*
 * Turns blocks of Size samples into power spectra with a windowed Fourier transform, and collects
 * them as the columns of a picture. Add reduces one second of samples to a decibel value for each
 * pixel row and one overall level, and appends both to _columns; Save paints the columns in the
 * order in which they were added. PowersOf uses the same window and Transform but adds no column,
 * so it needs no instance.
 */
using SkiaSharp;

namespace Fernhallow.Bench;

/// <summary>
/// Draws a spectrogram with one column for each second. Time runs from left to right, low tones are at the bottom, and the loudness is at
/// the top.
/// </summary>
internal sealed class Spectrogram
{
    /// <summary>Number of samples of which a spectrum is calculated.</summary>
    internal const int Size = 4096;

    private const int Height = 560;
    private const int Lane = 80;
    private const double Lowest = 40;
    private const double Highest = 16000;

    private static readonly double[] _window =
        [.. Enumerable.Range(0, Size).Select(static i => 0.5 - 0.5 * Math.Cos(Math.Tau * i / Size))];

    private readonly List<(float[] Tones, float Level)> _columns = [];
    private readonly double[] _real = new double[Size];
    private readonly double[] _imaginary = new double[Size];

    /// <summary>Returns the power of each frequency, in steps of the sample rate divided by <see cref="Size"/>.</summary>
    internal static double[] PowersOf(double[] samples)
    {
        // Zip stops at the shorter sequence: samples beyond Size are ignored, but fewer than Size
        // give an array that Transform would index past its end.
        var (real, imaginary) = (samples.Zip(_window, static (s, w) => s * w).ToArray(), new double[Size]);
        Transform(real, imaginary);
        return [.. real.Zip(imaginary, static (r, i) => r * r + i * i).Take(Size / 2)];
    }

    /// <summary>Adds a column for one second of one channel.</summary>
    internal void Add(ReadOnlySpan<float> second, int rate)
    {
        var powers = new double[Size / 2];
        // Only whole blocks are transformed. Of 48000 samples, 11 blocks cover 45056, and the last
        // 2944 count only towards the level.
        for (var at = 0; at + Size <= second.Length; at += Size)
        {
            for (var i = 0; i < Size; i++) (_real[i], _imaginary[i]) = (second[at + i] * _window[i], 0);
            Transform(_real, _imaginary);
            // The maximum over the blocks keeps a short tone at full strength, where an average
            // would fade it.
            for (var i = 0; i < powers.Length; i++) powers[i] = Math.Max(powers[i], _real[i] * _real[i] + _imaginary[i] * _imaginary[i]);
        }
        var tones = new float[Height];
        for (var row = 0; row < Height; row++)
        {
            int Bin(double place) => (int)(Lowest * Math.Pow(Highest / Lowest, place / Height) * Size / rate);
            var most = 1e-12;
            // Low rows are narrower than a bin: at a rate of 48000, rows 0 and 1 both begin in bin
            // 3, and Math.Max still leaves row 0 that bin to read.
            for (var bin = Bin(row); bin <= Math.Max(Bin(row), Bin(row + 1) - 1); bin++) most = Math.Max(most, powers[bin]);
            // After the window, a sine of amplitude 1 centred on a bin has the magnitude Size / 4,
            // so it comes out at 0 dB.
            tones[row] = (float)(10 * Math.Log10(most) - 20 * Math.Log10(Size / 4.0));
        }
        var sum = 0.0;
        foreach (var sample in second) sum += sample * sample;
        _columns.Add((tones, (float)(10 * Math.Log10(sum / second.Length + 1e-12))));
    }

    internal void Save(string file)
    {
        using var picture = new SKBitmap(_columns.Count, Height + Lane);
        for (var x = 0; x < _columns.Count; x++)
        {
            var (tones, level) = _columns[x];
            // -100 dB and less gets the lowest colour, -25 dB and more the highest.
            for (var y = 0; y < Height; y++) picture.SetPixel(x, Height + Lane - 1 - y, Colour((tones[y] + 100) / 75));
            for (var y = 0; y < Lane; y++)
                picture.SetPixel(x, Lane - 1 - y, y < (level + 60) / 60 * Lane
                    ? new SKColor(240, 190, 110) : x % 60 == 0 ? new SKColor(70, 70, 80) : new SKColor(24, 24, 32));
        }
        using var data = picture.Encode(SKEncodedImageFormat.Png, 90);
        using var stream = File.Create(file);
        data.SaveTo(stream);
    }

    private static SKColor Colour(float value)
    {
        value = Math.Clamp(value, 0, 1);
        return new SKColor((byte)(255 * Math.Clamp(value * 1.6 - 0.3, 0, 1)),
            (byte)(255 * Math.Pow(value, 2.2)), (byte)(60 + 120 * Math.Sin(value * Math.PI)));
    }

    /// <summary>
    /// Works in place on exactly Size values, and the halving and doubling below need Size to be a
    /// power of two.
    /// </summary>
    private static void Transform(double[] real, double[] imaginary)
    {
        // j counts with its bits reversed, so i = 1, 2, 3 gives j = 2048, 1024, 3072. Skipping i
        // >= j swaps each pair once; a second swap would undo the first.
        for (var (i, j) = (1, 0); i < Size; i++)
        {
            var bit = Size >> 1;
            for (; (j & bit) != 0; bit >>= 1) j ^= bit;
            j ^= bit;
            if (i >= j) continue;
            (real[i], real[j], imaginary[i], imaginary[j]) = (real[j], real[i], imaginary[j], imaginary[i]);
        }
        for (var length = 2; length <= Size; length <<= 1)
        {
            var (stepSin, stepCos) = Math.SinCos(-Math.Tau / length);
            for (var start = 0; start < Size; start += length)
            {
                var (x, y) = (1.0, 0.0);
                for (var i = start; i < start + length / 2; i++)
                {
                    var far = i + length / 2;
                    var (a, b) = (real[far] * x - imaginary[far] * y, real[far] * y + imaginary[far] * x);
                    (real[far], imaginary[far]) = (real[i] - a, imaginary[i] - b);
                    (real[i], imaginary[i]) = (real[i] + a, imaginary[i] + b);
                    (x, y) = (x * stepCos - y * stepSin, x * stepSin + y * stepCos);
                }
            }
        }
    }
}
