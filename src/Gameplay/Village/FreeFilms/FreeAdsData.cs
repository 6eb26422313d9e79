namespace Fernhallow;

/// <summary>Settings for ads with a reward: how many there are, and at which hours new ones are available.</summary>
public abstract class FreeAdsData : DataAsset
{
    public int MaxAdsPerBatch { get; init; } = 4;

    /// <summary>Hour of the day at which new ads become available in the morning.</summary>
    public float HoursToRefreshAds { get; init; } = 6;

    /// <summary>Hour of the day at which new ads become available in the evening, such as 18.</summary>
    public float HourPMToRefreh { get; init; } = 18;

    public float TimeToRefreshAds => HoursToRefreshAds;

    /// <summary>Longest possible time until new ads become available: from midnight to the morning of the next day.</summary>
    internal TimeSpan LongestWait => TimeSpan.FromHours(24 + TimeToRefreshAds);

    /// <summary>Returns the next date at which new ads become available.</summary>
    /// <param name="now">Current time. By day, new ads come in the evening, and otherwise on the next morning.</param>
    /// <param name="day">Date of the current day.</param>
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
