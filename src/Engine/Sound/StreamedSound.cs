using System.Globalization;

namespace Fernhallow.Engine;

/// <summary>
/// Long sound that is decoded nearly a second before it is heard. The tags LOOPSTART and LOOPLENGTH of the file mark the part that is
/// played. The file has more samples before and after this part, so that the loop has no audible gap.
/// </summary>
internal sealed class StreamedSound : SoundReader
{
    private const int Ahead = 32768;
    private const int Part = 4096;
    private const int Seam = 512;
    private const float Full = short.MaxValue;

    private readonly Lock _lock = new();
    // samples of 16 bits, because they need half the memory of floats, and the file isn't more exact
    private readonly short[] _ready = new short[Ahead * 2];
    private readonly float[] _part = new float[Part * 2];
    private readonly float[] _before = new float[Seam * 2];
    private readonly string _file;
    private VorbisStream? _vorbis;
    private long _start;
    private long _length;
    private long _decoded;
    private long _position;
    private int _first;
    private int _count;
    private int _seam;
    private bool _ended;
    private volatile bool _isClosed;

    internal StreamedSound(string file) => _file = file;

    /// <summary>Whether the sound isn't needed any more.</summary>
    internal bool IsClosed => _isClosed;

    internal override long Position => Interlocked.Read(ref _position);

    internal override bool IsOver
    {
        get
        {
            lock (_lock) return _ended && _count == 0;
        }
    }

    /// <exception cref="FormatException">The file is not a valid Ogg Vorbis file. The message contains its name.</exception>
    internal static (int Rate, float Seconds) Measure(string file)
    {
        try
        {
            using var reader = new VorbisStream(file);
            return (reader.Rate, LoopOf(reader).Length / (float)reader.Rate);
        }
        catch (Exception exception) when (IsDamage(exception) && !ProcessLock.IsTaken(exception))
        {
            throw new FormatException($"{file}: error: not a valid Ogg Vorbis file ({exception.Message})", exception);
        }
    }

    /// <summary>Sets the position. Only allowed before the first <see cref="Fill"/>.</summary>
    internal override void Seek(long position) => _position = Math.Max(0, position);

    internal override int Read(Span<float> pairs)
    {
        lock (_lock)
        {
            var count = Math.Min(pairs.Length / 2, _count);
            for (var (done, part) = (0, 0); done < count; done += part)
            {
                part = Math.Min(count - done, Ahead - _first);
                for (var i = 0; i < part * 2; i++) pairs[done * 2 + i] = _ready[_first * 2 + i] / Full;
                _first = (_first + part) % Ahead;
            }
            _count -= count;
            _position += count;
            if (Loops && _length > 0) _position %= _length;
            return count;
        }
    }

    internal override void Fill()
    {
        try
        {
            while (!_ended && !_isClosed && _count <= Ahead - Part) Decode();
        }
        // The next call tries again, when the file may not be locked any more.
        catch (Exception exception) when (ProcessLock.IsTaken(exception)) { }
        catch (Exception exception) when (IsDamage(exception))
        {
            Log.Error($"{_file} is damaged: {exception.Message}");
            InstallCheck.ReportUnreadable(_file, exception);
            _ended = true;
        }
        if (!_ended && !_isClosed) return;
        _vorbis?.Dispose(); // closed as soon as possible, so that other programs can use the file
        _vorbis = null;
    }

    /// <summary>Marks the sound as closed. The decoding thread closes the file in the next <see cref="Fill"/>.</summary>
    public override void Dispose() => _isClosed = true;

    private static short Short(float sample) => (short)Math.Clamp(MathF.Round(sample * Full), -Full, Full);

    private static bool IsDamage(Exception exception) =>
        exception is IOException or InvalidDataException or ArgumentException or ArithmeticException or IndexOutOfRangeException
            or UnauthorizedAccessException;

    private static (long Start, long Length) LoopOf(VorbisStream reader) =>
        long.TryParse(reader.Tag("LOOPSTART"), CultureInfo.InvariantCulture, out var start)
        && long.TryParse(reader.Tag("LOOPLENGTH"), CultureInfo.InvariantCulture, out var length) && length > 0
            ? (start, length)
            : (0, reader.Length);

    private void Decode()
    {
        if (_vorbis == null) Begin(_position);
        var channels = _vorbis!.Channels;
        var wanted = (int)Math.Min(Part, _length - _decoded);
        var got = wanted > 0 ? _vorbis.Read(_part.AsSpan(0, wanted * channels)) : 0;
        if (got == 0)
        {
            if (!Loops || _decoded == 0) _ended = true;
            else BeginAgain();
            return;
        }
        for (var i = 0; _seam > 0 && i < Math.Min(got, _seam); i++)
        {
            var share = i / (float)_seam;
            for (var side = 0; side < channels; side++)
                _part[i * channels + side] = float.Lerp(_before[i * channels + side], _part[i * channels + side], share);
        }
        _seam = 0;
        _decoded += got;
        lock (_lock)
        {
            for (var i = 0; i < got; i++)
            {
                var to = (_first + _count + i) % Ahead * 2;
                (_ready[to], _ready[to + 1]) = (Short(_part[i * channels]), Short(_part[i * channels + channels - 1]));
            }
            _count += got;
        }
    }

    /// <summary>
    /// Starts the loop again. The samples after its end are faded into its beginning. Both sound alike, but have different coding errors.
    /// </summary>
    private void BeginAgain()
    {
        var seam = _vorbis!.Read(_before);
        Begin(0);
        _seam = _start > 0 ? seam : 0;
    }

    private void Begin(long position)
    {
        _vorbis ??= new VorbisStream(_file);
        (_start, _length) = LoopOf(_vorbis);
        _decoded = position % Math.Max(1, _length);
        _vorbis.Seek(_start + _decoded);
    }
}
