namespace DovrinFramework;

/// <summary>Keys that code agrees on; their names are the keys in the file.</summary>
public enum SaveKeys
{
    None = 0,
    LastExitTime = 100,
    Timers = 101,
    Missions = 110,
}

/// <summary>Which file <see cref="SaveManager"/> keeps.</summary>
public sealed class SaveManagerConfig : DataAsset
{
    public const string AssetName = "SaveConfig";
    public const string FILE_EXTENTION = ".json";

    public string filename { get; set; } = "MyFileName";

    public string FileName => filename + FILE_EXTENTION;
}
