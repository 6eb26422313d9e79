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

/// <summary>A sound by its folder and name.</summary>
public sealed class AudioData
{
    public string folderName { get; set; } = "";
    [Holds("sound")]
    public string audio { get; set; } = "";

    /// <summary>Of a piece that wants to be up and about: no other such one follows it.</summary>
    public bool isLively { get; set; }
}

/// <summary>How the village looks and sounds for some hours of the day.</summary>
public sealed class DayNightElement
{
    public string title { get; set; } = "";
    public HourDayType hourDayType { get; set; }

    /// <summary>From 0 to 23.</summary>
    public int starHour { get; set; }

    /// <summary>The last hour that belongs to it.</summary>
    public int finishedHour { get; set; }

    public Color lightColor { get; set; } = Color.White;
    public Color buildingsLightColor { get; set; } = Color.White;
    public AudioData musicData { get; set; } = new();

    /// <summary>Pieces that take turns with the first one; without any, that one begins anew at once.</summary>
    public AudioData[] otherMusic { get; set; } = [];

    public float secondsBetweenMusic { get; set; } = 7;
    public AudioData[] ambientAudiosData { get; set; } = [];

    /// <summary>Birds and others who call now and then, each time another phrase.</summary>
    public AudioData[] callsData { get; set; } = [];

    public float secondsBetweenCalls { get; set; } = 20;

    /// <summary>All that take turns.</summary>
    public IReadOnlyList<AudioData> Pieces => [musicData, .. otherMusic];

    public bool Contains(int hour) => starHour <= hour && hour <= finishedHour;
}

/// <summary>The day from midnight to midnight. Where two rows share an hour, the first one has it.</summary>
public sealed class DayNightData : DataAsset
{
    public const string Path = "DayNight/DayNightData";

    public List<DayNightElement> dayNightElements { get; set; } = [];
}
