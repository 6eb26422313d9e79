namespace Fernhallow.Engine;

/// <summary>
/// Mixes all sounds. The sound device requests the mixed samples on a thread of its own. Other code can request them to record the sound.
/// Long sounds are decoded in advance on another thread.
/// </summary>
internal sealed class Mixer : ISoundDevice, IDisposable
{
    internal const int Rate = 44100;

    private const int BlockSize = 512;
    private const float SoftClipThreshold = 0.75f;
    internal const float Gain = 1.4f; // most sounds play alone, so they can be louder

    private readonly Lock _lock = new();
    private readonly List<MixedVoice> _voices = [];
    private readonly List<StreamedSound> _readers = [];
    private readonly AutoResetEvent? _wanted;
    private readonly Thread? _decoder;
    private volatile bool _isOver;

    /// <param name="live">Whether the sounds are heard while they are mixed. If not, mixing waits for the decoder, so that each run has the
    /// same result.</param>
    internal Mixer(bool live)
    {
        if (!live) return;
        _wanted = new AutoResetEvent(false);
        _decoder = new Thread(DecodeAhead) { IsBackground = true, Name = "Sound" };
        _decoder.Start();
    }

    /// <summary>Number of sounds that are playing. For tests and benchmarks.</summary>
    internal int Count
    {
        get
        {
            lock (_lock) return _voices.Count;
        }
    }

    public ISoundVoice Open() => new MixedVoice(this);

    /// <param name="into">Receives pairs of samples for left and right.</param>
    internal void Mix(Span<float> into)
    {
        into.Clear();
        lock (_lock)
        {
            if (_decoder == null) FillAll();
            for (; into.Length > 0; into = into[Math.Min(into.Length, BlockSize * 2)..])
            {
                var part = into[..Math.Min(into.Length, BlockSize * 2)];
                for (var i = _voices.Count - 1; i >= 0; i--)
                {
                    if (!_voices[i].AddTo(part)) _voices.RemoveAt(i);
                }
                SoftClip(part);
            }
        }
        _wanted?.Set();
    }

    public void Dispose()
    {
        lock (_readers) _readers.ForEach(static r => r.Dispose());
        _isOver = true;
        _wanted?.Set(); // wakes the decoder, so that it ends; the event isn't disposed, because a sound source may still set it
        _decoder?.Join();
    }

    /// <summary>Locks the mixer, so that a voice changes only between two blocks of samples.</summary>
    internal Lock.Scope EnterLock() => _lock.EnterScope();

    internal void Add(MixedVoice voice)
    {
        if (!_voices.Contains(voice)) _voices.Add(voice);
    }

    internal void Add(StreamedSound reader)
    {
        lock (_readers) _readers.Add(reader);
        _wanted?.Set();
    }

    internal void Remove(SoundReader? reader)
    {
        if (reader == null) return;
        reader.Dispose();
        _wanted?.Set();
    }

    /// <summary>Reduces the volume smoothly when many loud sounds play at once. Otherwise, they would be cut off at the limit.</summary>
    private static void SoftClip(Span<float> part)
    {
        foreach (ref var sample in part)
        {
            sample *= Gain;
            var size = Math.Abs(sample);
            if (size > SoftClipThreshold) sample = MathF.CopySign(
                SoftClipThreshold + (1 - SoftClipThreshold) * MathF.Tanh((size - SoftClipThreshold) / (1 - SoftClipThreshold)), sample);
        }
    }

    private void DecodeAhead()
    {
        while (!_isOver)
        {
            _wanted!.WaitOne();
            FillAll();
        }
        FillAll();
    }

    private void FillAll()
    {
        for (var i = 0; ; i++)
        {
            StreamedSound reader;
            lock (_readers)
            {
                if (i >= _readers.Count) return;
                reader = _readers[i];
            }
            var isLast = reader.IsClosed;
            reader.Fill();
            if (!isLast) continue;
            lock (_readers) _readers.RemoveAt(i--);
        }
    }
}
