namespace Fernhallow.Engine;

/// <summary>Adds up all voices. A device's own thread, or whoever records, asks for the sum; long sounds are decoded ahead on another
/// thread.</summary>
internal sealed class Mixer : ISoundDevice, IDisposable
{
    internal const int Rate = 44100;

    private const int BlockSize = 512;
    private const float SoftClipThreshold = 0.75f;
    internal const float Gain = 1.4f; // most sounds come alone

    private readonly Lock _lock = new();
    private readonly List<MixedVoice> _voices = [];
    private readonly List<StreamedSound> _readers = [];
    private readonly AutoResetEvent? _wanted;
    private readonly Thread? _decoder;
    private volatile bool _isOver;

    /// <param name="live">Heard while it is made. Otherwise time waits for the decoding, and each run gives the same.</param>
    internal Mixer(bool live)
    {
        if (!live) return;
        _wanted = new AutoResetEvent(false);
        _decoder = new Thread(DecodeAhead) { IsBackground = true, Name = "Sound" };
        _decoder.Start();
    }

    /// <summary>Voices that sound now, for tests and measures.</summary>
    internal int Count
    {
        get
        {
            lock (_lock) return _voices.Count;
        }
    }

    public ISoundVoice Open() => new MixedVoice(this);

    /// <param name="into">Pairs for left and right.</param>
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
        _wanted?.Set(); // and stays: a source may keep its voice for a frame
        _decoder?.Join();
    }

    /// <summary>Whoever changes a voice does it between two parts of the sum.</summary>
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

    /// <summary>Many loud sounds at once are bent, not cut.</summary>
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
