namespace Fernhallow;

/// <summary>
/// Records when each piece of music was played, and selects the next one. Pieces are not repeated too soon, and their order can't be
/// predicted.
/// </summary>
internal sealed class MusicHistory
{
    /// <summary>
    /// Seconds that each piece of music in the current period of the day adds to the time before any of them may be repeated. A piece and
    /// the pause after it take about 210 seconds, so two or three other pieces are always available. A lively piece adds only half, because
    /// it can only follow a calm one.
    /// </summary>
    private const double SecondsPerPiece = 173;

    private const double MaxPauseSeconds = 20 * 60 + 5;
    private const double RoomPauseSeconds = 12 * 60 + 5;

    /// <summary>Longest silence between two pieces of music, in seconds. Only the sounds of the forest are heard meanwhile.</summary>
    private const float MaxWaitSeconds = 45;

    /// <summary>Key of the saved list with the first piece of music of each recent session. The latest one is at the end.</summary>
    private const string OpenersKey = "Music/Openers";

    private readonly Dictionary<string, (double Began, float Left)> _records = [];
    private AudioData? _last;
    private Random _random = new(0);

    internal void Clear()
    {
        _records.Clear();
        _last = null;
    }

    internal void RecordStart(string piece) => _records[piece] = (Time.RealSeconds, 0);

    /// <summary>
    /// Selects the next piece of music. Half of the pieces are candidates, namely those that were played longest ago, and one of them is
    /// selected at random. The first piece of a session is different from those with which the latest sessions began, so that players with
    /// short sessions also hear all pieces. Two lively pieces never follow each other.
    /// </summary>
    /// <returns>The piece, and the seconds to wait before it is played.</returns>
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
        var minimumPause = Math.Min(pieces.Sum(static p => p.isLively ? 0.5 : 1) * SecondsPerPiece, MaxPauseSeconds);
        var oldest = (fitting.Length > 0 ? fitting : pieces)
            .OrderBy(p => _records.TryGetValue(p.audio, out var heard) ? heard.Began : double.NegativeInfinity).ThenBy(_ => _random.Next())
            .Take(HalfOf(pieces)).Select(p => (Piece: p, Seconds: RemainingPause(p.audio, minimumPause))).ToArray();
        var free = Array.FindAll(oldest, static p => p.Seconds <= MaxWaitSeconds);
        return free.Length > 0 ? free[_random.Next(free.Length)] : oldest.MinBy(static p => p.Seconds);
    }

    internal void RecordStart(AudioData piece)
    {
        if (_last == null) Preferences.Set(OpenersKey, string.Join(',', ReadOpeners().Where(e => e != piece.audio).Append(piece.audio)));
        _last = piece;
        RecordStart(piece.audio);
    }

    /// <summary>Records the position in seconds at which a piece was interrupted, so that it can continue there.</summary>
    internal void RecordStop(string piece, float at) => _records[piece] = (_records.GetValueOrDefault(piece).Began, at);

    internal float ResumePositionOf(string piece) => _records.GetValueOrDefault(piece).Left;

    private static string[] ReadOpeners() => Preferences.GetText(OpenersKey).Split(',');

    private static int HalfOf(IReadOnlyList<AudioData> pieces) => Math.Max(1, pieces.Count / 2);

    /// <summary>Returns the seconds until the piece of music can be played again.</summary>
    internal float RemainingPause(string piece, double minimumPause = RoomPauseSeconds) =>
        _records.TryGetValue(piece, out var last) ? (float)Math.Max(0, last.Began + minimumPause - Time.RealSeconds) : 0;
}
