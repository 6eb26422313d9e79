namespace Fernhallow;

/// <summary>How many videos there are for a gift, and when there are new ones.</summary>
public abstract class FreeAdsData : DataAsset
{
    public int MaxAdsPerBatch { get; init; } = 4;

    /// <summary>Hour of the morning at which all can be watched again.</summary>
    public float HoursToRefreshAds { get; init; } = 6;

    /// <summary>The same for the evening.</summary>
    public float HourPMToRefreh { get; init; } = 18;

    public float TimeToRefreshAds => HoursToRefreshAds;

    /// <summary>From midnight to the morning of the next day.</summary>
    internal TimeSpan LongestWait => TimeSpan.FromHours(24 + TimeToRefreshAds);

    /// <summary>The first refill after a moment of a day.</summary>
    internal DateTime NextRefresh(DateTime now, DateTime day) =>
        now.Hour >= TimeToRefreshAds && now.Hour < HourPMToRefreh ? day.Date.AddHours(HourPMToRefreh)
            : day.Date.AddDays(1).AddHours(TimeToRefreshAds);
}

public sealed class FreeCoinsData : FreeAdsData
{
    public int CoinsToGive { get; init; } = 20;
}

public sealed class FreeGemsData : FreeAdsData
{
    public int GemsToGive { get; init; } = 20;
}
