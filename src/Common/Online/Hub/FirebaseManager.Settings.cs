namespace Fernhallow;

/// <summary>Settings that can be changed remotely. <see cref="DeviceSettings"/> receives them.</summary>
public sealed partial class FirebaseManager
{
    /// <summary>Default values of the remote settings.</summary>
    public IReadOnlyDictionary<string, object> RemoteDefaults { get; private set; } = new Dictionary<string, object>();

    /// <summary>Starts to read the values that the online database has for this device.</summary>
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
