namespace Fernhallow;

/// <summary>Which pieces were heard when: nobody tires of one that stays away for a while, or knows which one comes next.</summary>
internal sealed class HeardPieces
{
    /// <summary>The more pieces an hour has, the longer each stays away. A piece and the rest behind it take three minutes and a half: so
    /// two or three others always have a chance. Lively ones count half: they fit only after calm ones, and a day with many of them
    /// would go round in a circle.</summary>
    private const double SecondsForEachPiece = 173;

    private const double LongestAway = 20 * 60 + 5;
    private const double RoomIsAway = 12 * 60 + 5;

    /// <summary>By which the forest may have the word for longer.</summary>
    private const float Patience = 45;

    private readonly Dictionary<string, (double Began, float Left)> _all = [];
    private AudioData? _last;
    private Random _chance = new(0);

    internal void Forget()
    {
        _all.Clear();
        _last = null;
    }

    internal void Begin(string piece) => _all[piece] = (Time.RealSeconds, 0);

    /// <summary>Draws from that half of an hour's pieces that was heard longest ago. No lively one follows another.</summary>
    /// <returns>The piece, and the seconds that it still has to stay away.</returns>
    internal (AudioData Piece, float Seconds) Next(IReadOnlyList<AudioData> pieces)
    {
        var now = Time.Device.GetLocalNow();
        if (_last == null)
        {
            // Another day begins with another one, and so does who comes back in the same evening.
            _chance = new Random((int)(now.Ticks / TimeSpan.TicksPerSecond));
            return (pieces[(DateOnly.FromDateTime(now.DateTime).DayNumber + SesionTracking.Instance.GameSession) % pieces.Count], 0);
        }
        var fitting = pieces.Where(p => !(p.isLively && _last.isLively)).ToArray();
        var away = Math.Min(pieces.Sum(static p => p.isLively ? 0.5 : 1) * SecondsForEachPiece, LongestAway);
        var oldest = (fitting.Length > 0 ? fitting : pieces)
            .OrderBy(p => _all.TryGetValue(p.audio, out var heard) ? heard.Began : double.NegativeInfinity).ThenBy(_ => _chance.Next())
            .Take(Math.Max(1, pieces.Count / 2)).Select(p => (Piece: p, Seconds: Rest(p.audio, away))).ToArray();
        var rested = Array.FindAll(oldest, static p => p.Seconds <= Patience);
        return rested.Length > 0 ? rested[_chance.Next(rested.Length)] : oldest.MinBy(static p => p.Seconds);
    }

    internal void Begin(AudioData piece)
    {
        _last = piece;
        Begin(piece.audio);
    }

    /// <summary>Somebody went away in its middle, and may come back to it.</summary>
    internal void Leave(string piece, float at) => _all[piece] = (_all.GetValueOrDefault(piece).Began, at);

    internal float LeftAt(string piece) => _all.GetValueOrDefault(piece).Left;

    /// <summary>Seconds until it may begin again.</summary>
    internal float Rest(string piece, double away = RoomIsAway) =>
        _all.TryGetValue(piece, out var last) ? (float)Math.Max(0, last.Began + away - Time.RealSeconds) : 0;
}
