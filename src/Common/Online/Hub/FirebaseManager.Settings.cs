namespace Fernhallow;

/// <summary>What is set from elsewhere; <see cref="DeviceSettings"/> hears it.</summary>
public sealed partial class FirebaseManager
{
    /// <summary>What a setting is as long as nobody has set it elsewhere.</summary>
    public IReadOnlyDictionary<string, object> RemoteDefaults { get; private set; } = new Dictionary<string, object>();

    /// <summary>Hears what is written about this device in the database.</summary>
    public void InitializeDatabase()
    {
        Add(new DeviceSettings());
        DatabaseInitialized = true;
    }

    private void InitializeRemoteConfig()
    {
        RemoteDefaults = new Dictionary<string, object>
        {
            ["config_test_string"] = "default local string", ["config_test_int"] = 1,
            ["config_test_float"] = 1.0, ["config_test_bool"] = false,
        };
        DebugLog("RemoteConfig configured and ready!");
        RemoteConfigInitialized = true;
    }
}
