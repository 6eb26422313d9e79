namespace Fernhallow;

/// <summary>Which pieces were heard when: nobody tires of one that stays away for a while.</summary>
internal sealed class HeardPieces
{
    private const double SecondsUntilAgain = 12 * 60 + 5;

    private readonly Dictionary<string, (double Began, float Left)> _all = [];

    internal void Forget() => _all.Clear();

    internal void Begin(string piece) => _all[piece] = (Time.RealSeconds, 0);

    /// <summary>Somebody went away in its middle, and may come back to it.</summary>
    internal void Leave(string piece, float at) => _all[piece] = (_all.GetValueOrDefault(piece).Began, at);

    internal float LeftAt(string piece) => _all.GetValueOrDefault(piece).Left;

    /// <summary>Seconds until it may begin again.</summary>
    internal float Rest(string piece) =>
        _all.TryGetValue(piece, out var last) ? (float)Math.Max(0, last.Began + SecondsUntilAgain - Time.RealSeconds) : 0;
}
