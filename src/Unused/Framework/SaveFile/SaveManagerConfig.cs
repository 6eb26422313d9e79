namespace DovrinFramework;

/// <summary>Keys that code agrees on; their names are the keys in the file.</summary>
public enum SaveKeys
{
    None = 0,
    LastExitTime = 100,
    Timers = 101,
    Missions = 110,
}

/// <summary>Which file <see cref="SaveManager"/> keeps, and how.</summary>
public sealed class SaveManagerConfig : DataAsset
{
    public const string AssetName = "SaveConfig";
    public const string FILE_EXTENTION = ".json";

    /// <summary>A placeholder. Who encrypts the file sets a word of their own, and keeps it: nothing else opens what was written.</summary>
    public string password { get; set; } = "MyPassword";

    public string filename { get; set; } = "MyFileName";
    public EncryptionType encryptionType { get; set; }

    public string FileName => filename + FILE_EXTENTION;

    /// <summary>Made when they are first asked for: what is set later changes nothing any more.</summary>
    public SaveFileSettings SaveSettings => field ??= new SaveFileSettings(encryptionType, password);

    public string GetKeyString(SaveKeys key) => key.ToString();
}
