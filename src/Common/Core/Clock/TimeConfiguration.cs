namespace Fernhallow;

public enum eDayPeriods
{
    none,
    Sunrrise,
    Day,
    Night,
}

/// <summary>Colours of a period of the day, and the number of blocks that it covers.</summary>
public sealed class TimeManagementUI
{
    public Color periodColor = Color.White;
    public Color textColor = Color.Black;
    public int blocksOnDay = 1;
    public eDayPeriods ownerPeriod;
}

/// <summary>Division of the game's day into blocks of equal length, and into periods that consist of blocks.</summary>
public sealed class TimeConfiguration : DataAsset
{
    public const string AssetConfigPath = "Assets/Resources/TimeConfig/";
    public const string AssetName = "TimeConfig.asset";

    private static readonly DateTime _firstDay = new(2000, 1, 1);

    public int minuteDuration { get; set; } = 60;
    public int hourDurationInMinutes { get; set; } = 60;
    public int dayDuration { get; set; } = 24;
    public List<string> DayPeriodNames { get; set; } = ["Day", "Night"];

    /// <summary>The periods in the order in which they follow each other.</summary>
    public Dictionary<eDayPeriods, TimeManagementUI> colorByPeriod { get; set; } = [];

    public static string AssetDef => AssetConfigPath + AssetName;

    public int dayLenght => dayDuration;

    /// <summary>Length of a block in seconds.</summary>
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

    /// <summary>Returns one entry for each block of the day. Blocks without a period are grey.</summary>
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

    /// <summary>Returns the index of the block that contains the time.</summary>
    public int GetCurrentTimePeriod(DateTime referenceTime) =>
        (int)((referenceTime - _firstDay).TotalMinutes / hourDurationInMinutes) % dayDuration;
}
