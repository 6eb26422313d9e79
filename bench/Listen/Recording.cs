using System.Globalization;
using Fernhallow.Tools;

namespace Fernhallow.Bench;

/// <summary>
/// A recording of the game's sound. It contains the loudness of each <see cref="SoundOrigin"/>, the beginning of each piece of music, and a
/// spectrogram.
/// </summary>
internal sealed class Recording : IDisposable
{
    private const int Rate = Mixer.Rate;
    private const int Frames = Rate / 60;
    private const int PartSeconds = 3; // longer than any single tone, but shorter than the pauses between pieces of music

    /// <summary>Level above which a sample counts as an error. The mixer limits loud sounds, so no sample should be that loud.</summary>
    private const float ClippingLevel = 0.94f;

    private const double InaudibleDecibels = -45;
    private const double MaxTonesPerMinute = 8;

    /// <summary>
    /// Shortest time in seconds in which a piece of music may fade out when the time of day changes. In rooms with music of their own, the
    /// music fades faster.
    /// </summary>
    private const double MinFadeSeconds = 2.5;
    private const double MinFadeSecondsInRooms = 0.4;

    /// <summary>
    /// Largest delay in seconds between the game and its sound. Because of this delay, a piece of music counts as complete if it stops less
    /// than this time before its end.
    /// </summary>
    private const float MaxLagSeconds = 1;

    /// <summary>Smallest share of the sales, and of the words of each voice, that small speakers play louder than the music.</summary>
    private const double MinHeard = 0.85;

    private static readonly Dictionary<string, Score> _scores = Directory.GetFiles("content/sounds", "*.txt")
        .SelectMany(static f => ScoreReader.Read(f, [])).ToDictionary(static s => Path.GetFileNameWithoutExtension(s.File));

    private readonly string _name;
    private readonly AudioCapture _capture;
    private readonly Spectrogram _spectrogram = new();
    private readonly List<(double At, string Name)> _pieces = [];
    private readonly List<(double At, string Name)> _calls = [];
    private readonly Dictionary<string, int> _sounds = [];
    private readonly Dictionary<SoundSource, (SoundClip Clip, float At)> _places = [];
    private readonly Dictionary<SoundSource, (SoundClip Clip, float Left, float Loudest, double Full)> _heard = [];
    private readonly List<string> _broken = [];
    private readonly List<double> _toneTimes = [];
    private readonly List<SoundClip> _started = [];
    private readonly List<(int Position, SoundOrigin Origin, string Name)> _shortSounds = [];
    private readonly KeyCheck _keys = new();
    private readonly SmallSpeaker _speaker = new();
    private readonly List<double[]> _levels = []; // loudness of each SoundOrigin, for each part of the recording
    private readonly float[] _all = new float[Frames * 2];
    private readonly float[][] _each = [.. Enum.GetValues<SoundOrigin>().Select(static _ => new float[Frames * 2])];
    private readonly double[][][] _part =
        [.. Enum.GetValues<SoundOrigin>().Select(static _ => new[] { new double[Rate * PartSeconds], new double[Rate * PartSeconds] })];
    private readonly float[] _second = new float[Rate];
    private int _position;
    private int _clippedSamples;
    private int _clicks;
    private (float A, float B, float C) _last;

    /// <param name="name">Part of the names of the files that are written.</param>
    internal Recording(string name)
    {
        var makers = new Dictionary<SoundClip, SoundOrigin>();
        _capture = new AudioCapture(clip => makers.TryGetValue(clip, out var maker) ? maker : makers[clip] = OriginOf(clip));
        _name = name;
        _capture.SoundStarted += AddSound;
        Sounds.Device = _capture;
    }

    /// <summary>Whether a player uses the game. If false, the village runs without input.</summary>
    internal bool HasPlayer { get; init; } = true;

    /// <summary>Shortest allowed time between two starts of the same piece of music, in seconds.</summary>
    internal double SecondsUntilAgain { get; init; } = 720;

    private double Seconds => _position / (double)Rate;

    public void Dispose()
    {
        Sounds.Device = Sounds.Silence;
        _capture.Dispose();
    }

    /// <summary>Records the sound of one frame. Has to be called after each frame, 60 times a second.</summary>
    internal void AddFrame()
    {
        foreach (var clip in _started)
        {
            if (Sounds.Playing.FirstOrDefault(s => s.Clip == clip) is { } source) _keys.Add(_scores[clip.Name], source.Pitch, Seconds);
        }
        _started.Clear();
        _keys.Check(Seconds, static clip => _scores[clip.Name]);
        _capture.Mix(_all, _each);
        foreach (var (i, sample) in _each[(int)SoundOrigin.Sale].Index()) _each[(int)SoundOrigin.Player][i] += sample;
        FollowMusic();
        for (var i = 0; i < Frames; i++)
        {
            var (left, right) = (_all[i * 2], _all[i * 2 + 1]);
            if (Math.Max(Math.Abs(left), Math.Abs(right)) > ClippingLevel) _clippedSamples++;
            var sample = _second[_position % Rate] = (left + right) / 2;
            // A click is a sharp bend in the waveform, sharper than in any tone of the village.
            if (Math.Abs(_last.A - 3 * _last.B + 3 * _last.C - sample) > 0.5f) _clicks++;
            _last = (_last.B, _last.C, sample);
            for (var maker = 0; maker < _each.Length; maker++)
            {
                for (var side = 0; side < 2; side++) _part[maker][side][_position % (Rate * PartSeconds)] = _each[maker][i * 2 + side];
            }
            if (++_position % Rate == 0) EndSecond();
        }
        foreach (var (position, origin, name) in _shortSounds.Where(s => IsComplete(s.Position)))
            _speaker.Add(name, Cut(origin, position), Cut(SoundOrigin.Music, position), Rate);
        _shortSounds.RemoveAll(s => IsComplete(s.Position));
    }

    /// <summary>Writes the list of sounds and the spectrogram.</summary>
    /// <returns>A line with all results, and the errors in them.</returns>
    internal (string Figures, List<string> Faults) Finish()
    {
        var (music, village, hand) = (LoudnessOf(SoundOrigin.Music), LoudnessOf(SoundOrigin.Village), LoudnessOf(SoundOrigin.Player));
        var played = _levels.Where(static l => l[(int)SoundOrigin.Music] > InaudibleDecibels).ToArray();
        var drowned = played.Count(static l => l[(int)SoundOrigin.Village] > l[(int)SoundOrigin.Music]) / (double)played.Length;
        var rest = 1 - played.Length / (double)_levels.Count;
        var again = _pieces.GroupBy(static p => p.Name).SelectMany(static p => p.Zip(p.Skip(1), static (a, b) => b.At - a.At))
            .DefaultIfEmpty(double.PositiveInfinity).Min();
        var mixing = _capture.MixingTime.TotalSeconds / Seconds;
        var tones = CountMostTonesPerMinute();
        Directory.CreateDirectory("artifacts");
        _spectrogram.Save($"artifacts/heard-{_name}.png");
        File.WriteAllLines($"artifacts/heard-{_name}.txt",
        [
            .. _pieces.Concat(_calls).OrderBy(static p => p.At).Select(static p => $"{(int)p.At / 60,3}:{(int)p.At % 60:00} {p.Name}"),
            "", .. _sounds.OrderByDescending(static s => s.Value).Select(static s => $"{s.Value,5} {s.Key}"),
        ]);
        var heard = string.Join(", ", _speaker.Results.Select(static s => $"{s.Name} {s.Heard * 100:0} %"));
        var figures = string.Create(CultureInfo.InvariantCulture,
            $"{_name,-10} music {music:0.0}, village {village:0.0}, player {hand:0.0}, speakers {LoudnessOf(SoundOrigin.Speaker):0.0} LUFS; " +
            $"village louder in {drowned:0 %}; without music {rest:0 %}; same piece again after {again:0} s; " +
            $"{_toneTimes.Count / (Seconds / 60):0.0} tones a minute, {tones} at most; " +
            $"{_keys.Errors.Count} of {_keys.Count} melodies out of key; heard on small speakers: {heard}; mixed in {mixing:0.0 %}");
        return (figures,
        [
            .. (village > music - 6 ? ["the village is less than 6 dB below the music"] : (string[])[]),
            .. (drowned > 0.3 ? ["the village is louder than the music too often"] : (string[])[]),
            .. (again < SecondsUntilAgain ? ["a piece is repeated too soon"] : (string[])[]),
            .. (rest < 0.25 ? ["there are hardly any pauses in the music"] : (string[])[]),
            .. (rest > 0.5 ? ["there is hardly any music"] : (string[])[]),
            .. _broken,
            .. _keys.Errors,
            .. _speaker.Results.Where(static s => s.Heard < MinHeard).Select(static s => $"small speakers hide {s.Name} behind the music"),
            .. (tones > (HasPlayer ? MaxTonesPerMinute : 0) ? ["there are too many tones"] : (string[])[]),
            .. (mixing > 0.02 ? ["mixing takes too long"] : (string[])[]),
            .. (_clippedSamples > 0 ? [$"{_clippedSamples} samples are too loud"] : (string[])[]),
            .. (_clicks > 0 ? [$"{_clicks} clicks"] : (string[])[]),
        ]);
    }

    private static SoundOrigin OriginOf(SoundClip clip)
    {
        var sound = AudioDatabase.GetAllAudios().First(s => s.Contains(clip));
        if (sound.CollectionGroup == ACollectionGroup.MUSIC) return SoundOrigin.Music;
        var isForest = sound.DataName.StartsWith("Ambient", StringComparison.Ordinal);
        if (sound.ParentFolder?.DataName == "Voices") return SoundOrigin.Speaker;
        if (sound.DataName.Contains("Sale", StringComparison.Ordinal)) return SoundOrigin.Sale;
        return isForest || sound.SpatialBlend > 0 || sound.DataName is "SoldAway_SFX_UI" or "Geese_SFX_Moments" ? SoundOrigin.Village
            : SoundOrigin.Player;
    }

    /// <summary>Whether all samples of a short sound that has begun at a position are recorded.</summary>
    private bool IsComplete(int position) => _position >= position + SmallSpeaker.Length;

    /// <summary>Returns the samples of an origin, beginning at a position a moment ago.</summary>
    private double[] Cut(SoundOrigin origin, int position)
    {
        var (left, right) = (_part[(int)origin][0], _part[(int)origin][1]);
        return [.. Enumerable.Range(position, SmallSpeaker.Length).Select(i => (left[i % left.Length] + right[i % left.Length]) / 2)];
    }

    private void AddSound(SoundClip clip, SoundOrigin origin)
    {
        _started.Add(clip);
        if (origin == SoundOrigin.Sale) _shortSounds.Add((Math.Max(0, _position - SmallSpeaker.Lead), origin, "sales"));
        if (origin == SoundOrigin.Speaker) _shortSounds.Add((Math.Max(0, _position - SmallSpeaker.Lead), origin, _scores[clip.Name].Name));
        if (origin == SoundOrigin.Music) _pieces.Add((Seconds, clip.Name));
        else if (clip.Name.StartsWith("Ambient", StringComparison.Ordinal)) _calls.Add((Seconds, clip.Name));
        _sounds[clip.Name] = _sounds.GetValueOrDefault(clip.Name) + 1;
        if (!_scores[clip.Name].HasTone) return;
        _toneTimes.Add(Seconds);
        _calls.Add((Seconds, clip.Name));
    }

    /// <summary>Largest number of melodic sounds within one minute.</summary>
    private int CountMostTonesPerMinute() =>
        _toneTimes.Select(r => _toneTimes.Count(other => other >= r && other < r + 60)).DefaultIfEmpty().Max();

    /// <summary>Checks whether each piece of music has come to its end or faded out.</summary>
    private void FollowMusic()
    {
        var playing = Sounds.Playing;
        foreach (var (source, last) in _heard.ToArray())
        {
            if (playing.Contains(source) && source.Clip == last.Clip) continue;
            _heard.Remove(source);
            if (last.Left > MaxLagSeconds && Seconds - last.Full < (HasPlayer ? MinFadeSecondsInRooms : MinFadeSeconds))
                _broken.Add($"{last.Clip.Name} is cut off after {(int)Seconds / 60}:{(int)Seconds % 60:00}");
        }
        foreach (var source in playing)
        {
            if (source.Group != SoundGroup.Music || source.Clip is not { } clip) continue;
            var (_, _, loudest, full) = _heard.GetValueOrDefault(source);
            // the source's own volume, because all music becomes softer while a neighbour speaks
            loudest = Math.Max(loudest, source.Volume);
            if (!source.IsPaused && source.Volume > loudest * 0.9f) full = Seconds;
            _heard[source] = (clip, source.Loop ? 1 : clip.Seconds - source.PlaybackTime, loudest, full);
        }
    }

    private void EndSecond()
    {
        _spectrogram.Add(_second, Rate);
        foreach (var source in Sounds.Playing.Where(static s => s.Loop && OriginOf(s.Clip!) == SoundOrigin.Music))
        {
            // When a loop starts again, this counts as another start of the piece.
            var (now, last) = (source.PlaybackTime, _places.GetValueOrDefault(source));
            if (source.Clip == last.Clip && now < last.At) _pieces.Add((Seconds - now, source.Clip!.Name));
            _places[source] = (source.Clip!, now);
        }
        if (_position % (Rate * PartSeconds) == 0) _levels.Add([.. _part.Select(static p => Loudness.Integrated(p, Rate))]);
    }

    /// <summary>
    /// Average loudness in decibels, measured as broadcasters do: parts that are much softer than the others are ignored.
    /// </summary>
    private double LoudnessOf(SoundOrigin origin)
    {
        var powers = _levels.Select(l => l[(int)origin]).Where(static l => l > -70).Select(static l => Math.Pow(10, l / 10)).ToArray();
        if (powers.Length == 0) return -100;
        var gate = powers.Average() / 10;
        return 10 * Math.Log10(powers.Where(p => p >= gate).Average());
    }
}
