namespace Fernhallow.Bench;

/// <summary>How a simulated player plays.</summary>
/// <param name="Minutes">Length of each visit.</param>
/// <param name="Hours">Times of day at which the visits begin.</param>
internal sealed record PlayerProfile(string Name, int Minutes, params float[] Hours)
{
    internal static IReadOnlyList<PlayerProfile> All { get; } =
    [
        new("child", 10, 15.5f, 18) { ManualSaleShare = 0.8f, ClothesPriceShare = 0.5f, RepeatsMoments = true, LastDay = 42 },
        new("evening", 25, 20) { LastDay = 42 },
        new("minimised", 25, 20) { Absence = AbsenceKind.Minimised, LastDay = 42 },
        new("suspended", 25, 20) { Absence = AbsenceKind.Suspended, LastDay = 42 },
        new("saturday", 180, 14) { DaysBetweenVisits = 7, DaysLater = 1, LastDay = 42 },
        new("lunch", 10, 12.5f) { LastDay = 42 },
        new("films", 25, 20) { WatchesAds = true },
        new("swapper", 25, 20) { SwapsGems = true, LastDay = 42 },
        new("plain", 25, 20) { LikesClothes = false },
        new("away", 25, 20) { FirstDayAway = 6, LastDayAway = 19 },
        new("long", 120, 14, 19) { LastDay = 5 },
        new("watcher", 70, 19) { ActiveMinutes = 10, LastDay = 1 },
        new("listener", 40, 20) { TapsScenesDaily = true, LastDay = 42 },
        new("closed night", 25, 20) { MeasuredNight = 10, LastDay = 11 },
        new("minimised night", 25, 20) { MeasuredNight = 10, LastDay = 11, Absence = AbsenceKind.Minimised },
        new("untouched night", 25, 20) { MeasuredNight = 10, LastDay = 11, Absence = AbsenceKind.Untouched },
        new("homebody", 120, 10, 14, 19) { AreaPurchases = AreaPolicy.None },
        new("pioneer", 120, 10, 14, 19) { AreaPurchases = AreaPolicy.AtOnce },
        new("filler", 120, 10, 14, 19) { AreaPurchases = AreaPolicy.WhenFull },
    ];

    /// <summary>What happens to the game between two visits.</summary>
    internal AbsenceKind Absence { get; init; }

    /// <summary>Whether the player taps all moments on each visit, and then taps them again and again.</summary>
    internal bool RepeatsMoments { get; init; }

    internal bool WatchesAds { get; init; }

    /// <summary>
    /// Whether the player exchanges gems for coins whenever this pays for the next building. Like the player who buys clothes, this one
    /// keeps the gems for an area that costs gems.
    /// </summary>
    internal bool SwapsGems { get; init; }

    /// <summary>
    /// Day after which the benchmark measures what the night brings, or 0. In all earlier nights, the game is closed. So several players
    /// with different kinds of absence have the same village until then.
    /// </summary>
    internal int MeasuredNight { get; init; }

    /// <summary>
    /// Whether the player taps each moment again on each visit, and chooses another answer each time. The benchmark then counts the lines
    /// that the player reads. Other players tap each moment only once.
    /// </summary>
    internal bool TapsScenesDaily { get; init; }
    internal bool LikesClothes { get; init; } = true;

    /// <summary>Highest price of a piece of clothing, as a share of the next building's price.</summary>
    internal float ClothesPriceShare { get; init; } = 0.25f;
    internal int FirstDayAway { get; init; } = int.MaxValue;
    internal int LastDayAway { get; init; }

    /// <summary>Number of days from one visit to the next.</summary>
    internal int DaysBetweenVisits { get; init; } = 1;

    /// <summary>Number of days by which the first visit is later than that of the other players, who begin on a Friday.</summary>
    internal int DaysLater { get; init; }

    /// <summary>Last day on which the simulated player plays.</summary>
    internal int LastDay { get; init; } = 30;

    /// <summary>Share of the goods that the player sells by hand.</summary>
    internal float ManualSaleShare { get; init; } = 0.9f;

    /// <summary>Minutes of play after which the player stops tapping and only watches the village.</summary>
    internal int ActiveMinutes { get; init; } = int.MaxValue;

    /// <summary>Length of a frame in seconds.</summary>
    internal float FrameSeconds { get; init; } = 0.25f;

    internal bool OnlyWatches => ActiveMinutes < int.MaxValue;

    /// <summary>
    /// When the player buys land. If this isn't null, the player goes on until everything is built, and checks the store after each new
    /// building or area.
    /// </summary>
    internal AreaPolicy? AreaPurchases { get; init; }

    internal bool Plays(int day) => (day < FirstDayAway || day > LastDayAway) && (day - 1) % DaysBetweenVisits == 0;
}

/// <summary>State of the game between two visits of a simulated player.</summary>
internal enum AbsenceKind
{
    Closed,
    Minimised,

    /// <summary>The computer is suspended with the game in front.</summary>
    Suspended,

    /// <summary>The window stays open without any input.</summary>
    Untouched,
}

/// <summary>When a simulated player buys a new area.</summary>
internal enum AreaPolicy
{
    None,
    AtOnce,
    WhenFull,
}
