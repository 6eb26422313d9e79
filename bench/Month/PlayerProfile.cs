namespace Fernhallow.Bench;

/// <summary>How somebody plays.</summary>
/// <param name="Minutes">Of each visit.</param>
/// <param name="Hours">At which the visits of a day begin.</param>
internal sealed record PlayerProfile(string Name, int Minutes, params float[] Hours)
{
    internal static IReadOnlyList<PlayerProfile> All { get; } =
    [
        new("child", 10, 15.5f, 18) { ManualSaleShare = 0.8f, ClothesPriceShare = 0.5f },
        new("evening", 25, 20),
        new("films", 25, 20) { WatchesAds = true },
        new("plain", 25, 20) { LikesClothes = false },
        new("away", 25, 20) { FirstDayAway = 6, LastDayAway = 19 },
        new("long", 120, 14, 19) { LastDay = 5 },
        new("watcher", 70, 19) { ActiveMinutes = 10, LastDay = 1 },
        new("homebody", 120, 10, 14, 19) { AreaPurchases = AreaPolicy.None },
        new("pioneer", 120, 10, 14, 19) { AreaPurchases = AreaPolicy.AtOnce },
        new("filler", 120, 10, 14, 19) { AreaPurchases = AreaPolicy.WhenFull },
    ];

    internal bool WatchesAds { get; init; }
    internal bool LikesClothes { get; init; } = true;

    /// <summary>Share of the next house's price that a piece to wear may cost.</summary>
    internal float ClothesPriceShare { get; init; } = 0.25f;
    internal int FirstDayAway { get; init; } = int.MaxValue;
    internal int LastDayAway { get; init; }

    /// <summary>Afterwards there is little to see.</summary>
    internal int LastDay { get; init; } = int.MaxValue;

    /// <summary>Share of the goods that are sold by hand.</summary>
    internal float ManualSaleShare { get; init; } = 0.9f;

    /// <summary>Minutes of play after which it only watches.</summary>
    internal int ActiveMinutes { get; init; } = int.MaxValue;

    /// <summary>Seconds of a frame.</summary>
    internal float FrameSeconds { get; init; } = 0.25f;

    internal bool OnlyWatches => ActiveMinutes < int.MaxValue;

    /// <summary>For those who play on until everything stands, and try the store whenever the village has changed.</summary>
    internal AreaPolicy? AreaPurchases { get; init; }

    internal bool Plays(int day) => day < FirstDayAway || day > LastDayAway;
}

/// <summary>When somebody opens a new area.</summary>
internal enum AreaPolicy
{
    None,
    AtOnce,
    WhenFull,
}
