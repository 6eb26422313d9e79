namespace Fernhallow.Engine;

/// <summary>
/// Single sound in a <see cref="Mixer"/>. Its volume never jumps: the game changes it once per frame, and the change is spread over the
/// time until the next frame.
/// </summary>
internal sealed class MixedVoice(Mixer mixer) : ISoundVoice
{
    private const int Frame = Mixer.Rate / 55;
    private const int Off = Mixer.Rate / 160;

    private SoundReader? _reader;
    private float[] _pairs = new float[2048];
    private int _held;
    private double _at;
    private double _step = 1;
    private int _rate;
    private float _left;
    private float _right;
    private float _leftStep;
    private float _rightStep;
    private int _steps;
    private float _gainLeft;
    private float _gainRight;
    private float _pitch = 1;
    private bool _isPaused;
    private bool _isEnding;
    private bool _isNew;

    public double? Time
    {
        get
        {
            using var _ = mixer.EnterLock();
            return _reader == null ? null : Math.Max(0, _reader.Position - (_held - _at)) / _rate;
        }
    }

    public void Restart(SoundClip clip, double from, bool loop)
    {
        var reader = clip.Open(from, loop);
        using var _ = mixer.EnterLock();
        if (_reader != null && !_isEnding) FadeOutPrevious();
        // one silent pair of samples is held already, because interpolation also needs the pair before the first one
        (_reader, _rate, _held, _at) = (reader, clip.Rate, 1, 1);
        Array.Clear(_pairs, 0, 2);
        (_isPaused, _isEnding, _isNew) = (false, false, from < 0.001);
        _step = _pitch * _rate / Mixer.Rate;
        (_left, _right, _steps) = (0, 0, 0);
        if (reader == null) return;
        if (reader is StreamedSound streamed) mixer.Add(streamed);
        mixer.Add(this);
    }

    public void SetLoop(bool loop)
    {
        using var _ = mixer.EnterLock();
        if (_reader != null) _reader.Loops = loop;
    }

    public void PlayToEnd() => SetLoop(false);

    public void Pause(bool paused)
    {
        using var _ = mixer.EnterLock();
        _isPaused = paused;
        if (paused) FadeTo(0, 0, Off);
        else FadeTo(_gainLeft, _gainRight, Off);
    }

    public void Tune(float gain, float pan, float pitch)
    {
        using var _ = mixer.EnterLock();
        // Each side keeps at least half of the volume, because sounds in only one ear are unpleasant.
        (_gainLeft, _gainRight) = (gain * Math.Min(1, 1 - pan * 0.5f), gain * Math.Min(1, 1 + pan * 0.5f));
        _step = (_pitch = pitch) * _rate / Mixer.Rate;
        if (_isPaused || _isEnding) return;
        // A new sound begins at its full volume. A loop is faded in instead: its first sample continues the end of the loop, and would
        // start with a click.
        FadeTo(_gainLeft, _gainRight, !_isNew ? Frame : _reader?.Loops == true ? Off : 0);
        _isNew = false;
    }

    public void Dispose()
    {
        using var _ = mixer.EnterLock();
        _isEnding = true;
        FadeTo(0, 0, Off);
    }

    /// <returns>False if the sound is over.</returns>
    internal bool AddTo(Span<float> into)
    {
        if (_reader == null) return false;
        if (_steps == 0 && _isEnding) return End();
        if (_steps == 0 && _isPaused) return true;
        var isOver = ReadPairs((int)(_at + _step * (into.Length / 2)) + 3);
        for (var i = 0; i < into.Length; i += 2)
        {
            var whole = (int)_at;
            if (whole + 2 >= _held) break;
            var part = (float)(_at - whole);
            if (_steps > 0)
            {
                _steps--;
                _left += _leftStep;
                _right += _rightStep;
            }
            into[i] += Interpolate(whole * 2, part) * _left;
            into[i + 1] += Interpolate(whole * 2 + 1, part) * _right;
            _at += _step;
        }
        Forget();
        return !isOver || (int)_at + 2 < _held || End();
    }

    /// <summary>Returns the value between two samples, on a curve through the four nearest ones.</summary>
    private float Interpolate(int at, float part)
    {
        var (before, first, second, after) = (_pairs[at - 2], _pairs[at], _pairs[at + 2], _pairs[at + 4]);
        if (part == 0) return first;
        var (a, b, c) = (
            (after - before + 3 * (first - second)) / 2, before - 2.5f * first + 2 * second - after / 2, (second - before) / 2);
        return ((a * part + b) * part + c) * part + first;
    }

    private bool ReadPairs(int wanted)
    {
        if (_pairs.Length < wanted * 2 + 8) Array.Resize(ref _pairs, wanted * 2 + 8);
        if (wanted > _held) _held += _reader!.Read(_pairs.AsSpan(_held * 2, (wanted - _held) * 2));
        if (!_reader!.IsOver || wanted <= _held) return false;
        // two silent pairs of samples are added, because interpolation also needs the pairs after the last one
        Array.Clear(_pairs, _held * 2, 4);
        _held += 2;
        return true;
    }

    private void Forget()
    {
        var done = Math.Min((int)_at, _held) - 1;
        if (done <= 0) return;
        Array.Copy(_pairs, done * 2, _pairs, 0, (_held - done) * 2);
        _held -= done;
        _at -= done;
    }

    /// <summary>Fades out the previous sound of this voice, while the new one begins.</summary>
    private void FadeOutPrevious()
    {
        var old = (MixedVoice)MemberwiseClone();
        old._pairs = [.. _pairs];
        old._isEnding = true;
        old.FadeTo(0, 0, Off);
        mixer.Add(old);
    }

    private void FadeTo(float left, float right, int steps)
    {
        if (steps == 0) (_left, _right) = (left, right);
        else (_leftStep, _rightStep) = ((left - _left) / steps, (right - _right) / steps);
        _steps = steps;
    }

    private bool End()
    {
        mixer.Remove(_reader);
        _reader = null;
        return false;
    }
}
