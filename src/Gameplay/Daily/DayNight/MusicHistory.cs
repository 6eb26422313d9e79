namespace Fernhallow;

/// <summary>Which pieces were heard when: nobody tires of one that stays away for a while, or knows which one comes next.</summary>
internal sealed class MusicHistory
{
    /// <summary>The more pieces an hour has, the longer each stays away. A piece and the rest behind it take three minutes and a half: so
    /// two or three others always have a chance. Lively ones count half: they fit only after calm ones, and a day with many of them
    /// would go round in a circle.</summary>
    private const double SecondsPerPiece = 173;

    private const double MaxPauseSeconds = 20 * 60 + 5;
    private const double RoomPauseSeconds = 12 * 60 + 5;

    /// <summary>By which the forest may have the word for longer.</summary>
    private const float MaxWaitSeconds = 45;

    /// <summary>The pieces that began a visit, the latest one last.</summary>
    private const string OpenersKey = "Music/Openers";

    private readonly Dictionary<string, (double Began, float Left)> _all = [];
    private AudioData? _last;
    private Random _random = new(0);

    internal void Clear()
    {
        _all.Clear();
        _last = null;
    }

    internal void RecordStart(string piece) => _all[piece] = (Time.RealSeconds, 0);

    /// <summary>Draws from that half of an hour's pieces that was heard longest ago, and the first one of a visit from that half that began
    /// one longest ago: whoever comes once a day or once a week meets all of them. No lively one follows another.</summary>
    /// <returns>The piece, and the seconds that it still has to stay away.</returns>
    internal (AudioData Piece, float Seconds) Next(IReadOnlyList<AudioData> pieces)
    {
        var now = Time.Device.GetLocalNow();
        if (_last == null)
        {
            _random = new Random((int)(now.Ticks / TimeSpan.TicksPerSecond));
            var earlier = ReadOpeners();
            var rested = pieces.OrderBy(p => Array.IndexOf(earlier, p.audio)).ThenBy(_ => _random.Next()).Take(HalfOf(pieces)).ToArray();
            return (rested[_random.Next(rested.Length)], 0);
        }
        var fitting = pieces.Where(p => !(p.isLively && _last.isLively)).ToArray();
        var away = Math.Min(pieces.Sum(static p => p.isLively ? 0.5 : 1) * SecondsPerPiece, MaxPauseSeconds);
        var oldest = (fitting.Length > 0 ? fitting : pieces)
            .OrderBy(p => _all.TryGetValue(p.audio, out var heard) ? heard.Began : double.NegativeInfinity).ThenBy(_ => _random.Next())
            .Take(HalfOf(pieces)).Select(p => (Piece: p, Seconds: RemainingPause(p.audio, away))).ToArray();
        var free = Array.FindAll(oldest, static p => p.Seconds <= MaxWaitSeconds);
        return free.Length > 0 ? free[_random.Next(free.Length)] : oldest.MinBy(static p => p.Seconds);
    }

    internal void RecordStart(AudioData piece)
    {
        if (_last == null) Preferences.Set(OpenersKey, string.Join(',', ReadOpeners().Where(e => e != piece.audio).Append(piece.audio)));
        _last = piece;
        RecordStart(piece.audio);
    }

    /// <summary>Somebody went away in its middle, and may come back to it.</summary>
    internal void RecordStop(string piece, float at) => _all[piece] = (_all.GetValueOrDefault(piece).Began, at);

    internal float ResumePositionOf(string piece) => _all.GetValueOrDefault(piece).Left;

    private static string[] ReadOpeners() => Preferences.GetText(OpenersKey).Split(',');

    private static int HalfOf(IReadOnlyList<AudioData> pieces) => Math.Max(1, pieces.Count / 2);

    /// <summary>Seconds until it may begin again.</summary>
    internal float RemainingPause(string piece, double away = RoomPauseSeconds) =>
        _all.TryGetValue(piece, out var last) ? (float)Math.Max(0, last.Began + away - Time.RealSeconds) : 0;
}
