namespace Fernhallow;

public enum eDayPeriods
{
    none,
    Sunrrise,
    Day,
    Night,
}

/// <summary>How a period of the day is shown, and how many blocks of the day it covers.</summary>
public sealed class TimeManagementUI
{
    public Color periodColor = Color.White;
    public Color textColor = Color.Black;
    public int blocksOnDay = 1;
    public eDayPeriods ownerPeriod;
}

/// <summary>The game's day: blocks of equal length, and periods made of them.</summary>
public sealed class TimeConfiguration : DataAsset
{
    public const string AssetConfigPath = "Assets/Resources/TimeConfig/";
    public const string AssetName = "TimeConfig.asset";

    private static readonly DateTime _firstDay = new(2000, 1, 1);

    public int minuteDuration { get; set; } = 60;
    public int hourDurationInMinutes { get; set; } = 60;
    public int dayDuration { get; set; } = 24;
    public List<string> DayPeriodNames { get; set; } = ["Day", "Night"];

    /// <summary>In the order in which they follow each other.</summary>
    public Dictionary<eDayPeriods, TimeManagementUI> colorByPeriod { get; set; } = [];

    public static string AssetDef => AssetConfigPath + AssetName;

    public int dayLenght => dayDuration;

    /// <summary>Seconds in a block.</summary>
    public int blockDuration => minuteDuration * hourDurationInMinutes;

    public int GetBlocksPerPeriod(eDayPeriods period) => colorByPeriod.TryGetValue(period, out var shown) ? shown.blocksOnDay : 0;

    public eDayPeriods GetPeriobByBlockIndex(int index)
    {
        if (index < 0 || index > dayDuration) return eDayPeriods.none;
        var start = 0;
        foreach (var (period, shown) in colorByPeriod)
        {
            start += Math.Max(0, shown.blocksOnDay);
            if (index < start) return period;
        }
        return eDayPeriods.none;
    }

    /// <summary>One entry for each block of the day; blocks without a period are grey.</summary>
    public List<TimeManagementUI> GetArrangedTimeDay()
    {
        var day = new List<TimeManagementUI>();
        foreach (var (period, shown) in colorByPeriod)
        {
            shown.ownerPeriod = period;
            for (var i = 0; i < shown.blocksOnDay; i++) day.Add(shown);
        }
        while (day.Count < dayDuration) day.Add(new TimeManagementUI { textColor = new Color(0.5f, 0.5f, 0.5f) });
        return day;
    }

    /// <summary>The block of the day in which a time lies.</summary>
    public int GetCurrentTimePeriod(DateTime referenceTime) =>
        (int)((referenceTime - _firstDay).TotalMinutes / hourDurationInMinutes) % dayDuration;
}
