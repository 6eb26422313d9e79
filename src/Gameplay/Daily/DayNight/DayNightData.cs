namespace Fernhallow;

public enum HourDayType
{
    None = 0,
    MorningNight = 1,
    Morning = 2,
    Day = 3,
    Afternoon = 4,
    Night = 5,
}

/// <summary>Sound file, given by its folder and name.</summary>
public sealed class AudioData
{
    public string folderName { get; set; } = "";
    [Holds("sound")]
    public string audio { get; set; } = "";

    /// <summary>Whether the piece of music is lively. Two lively pieces never follow each other.</summary>
    public bool isLively { get; set; }
}

/// <summary>Light, music and ambient sounds of the village for a period of the day.</summary>
public sealed class DayNightElement
{
    public string title { get; set; } = "";
    public HourDayType hourDayType { get; set; }

    /// <summary>First hour of the period, from 0 to 23.</summary>
    public int starHour { get; set; }

    /// <summary>Last hour of the period, from 0 to 23.</summary>
    public int finishedHour { get; set; }

    public Color lightColor { get; set; } = Color.White;
    public Color buildingsLightColor { get; set; } = Color.White;
    public AudioData musicData { get; set; } = new();

    /// <summary>
    /// Further pieces of music for this period, which alternate with <see cref="musicData"/>. If there are none, <see cref="musicData"/> is
    /// repeated without a pause.
    /// </summary>
    public AudioData[] otherMusic { get; set; } = [];

    public float secondsBetweenMusic { get; set; } = 7;
    public AudioData[] ambientAudiosData { get; set; } = [];

    /// <summary>Calls of birds and other animals, which are heard from time to time.</summary>
    public AudioData[] callsData { get; set; } = [];

    public float secondsBetweenCalls { get; set; } = 20;

    /// <summary>All pieces of music for this period.</summary>
    public IReadOnlyList<AudioData> Pieces => [musicData, .. otherMusic];

    public bool Contains(int hour) => starHour <= hour && hour <= finishedHour;
}

/// <summary>Periods of the day, from midnight to midnight. If two periods contain the same hour, the first one is used.</summary>
public sealed class DayNightData : DataAsset
{
    public const string Path = "DayNight/DayNightData";

    public List<DayNightElement> dayNightElements { get; set; } = [];

    /// <summary>Returns the first period of a kind.</summary>
    internal static DayNightElement Find(HourDayType type) =>
        Resources.Load<DayNightData>(Path)!.dayNightElements.First(p => p.hourDayType == type);
}
