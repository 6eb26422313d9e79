namespace DovrinFramework;

/// <summary>Keys that several parts of the code share. Their names are the keys in the file.</summary>
public enum SaveKeys
{
    None = 0,
    LastExitTime = 100,
    Timers = 101,
    Missions = 110,
}

/// <summary>Name and encryption of the file that <see cref="SaveManager"/> uses.</summary>
public sealed class SaveManagerConfig : DataAsset
{
    public const string AssetName = "SaveConfig";
    public const string FILE_EXTENTION = ".json";

    /// <summary>
    /// A placeholder. Before the file is encrypted, choose another password, and never change it: existing files can't be read with a new
    /// one.
    /// </summary>
    public string password { get; set; } = "MyPassword";

    public string filename { get; set; } = "MyFileName";
    public EncryptionType encryptionType { get; set; }

    public string FileName => filename + FILE_EXTENTION;

    /// <summary>Created at its first use. Later changes of the other properties have no effect on it.</summary>
    public SaveFileSettings SaveSettings => field ??= new SaveFileSettings(encryptionType, password);

    public string GetKeyString(SaveKeys key) => key.ToString();
}
