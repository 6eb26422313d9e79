namespace Fernhallow;

/// <summary>Stores whether the device may vibrate.</summary>
public sealed class SettingsManager : Component
{
    private const string HapticsKey = "HapticsOn";

    public static SettingsManager Instance => Scenes.TheOrNew<SettingsManager>();

    /// <summary>Always false, because computers can't vibrate. The setting exists for other devices.</summary>
    public static bool CanVibrate => false;

    public bool AreHapticsOn { get => Preferences.GetInt(HapticsKey, 1) > 0; set => Preferences.Set(HapticsKey, value ? 1 : 0); }

    protected override void OnCreated()
    {
        if (Instance == this) Owner.KeepAcrossScenes();
        else Owner.Destroy();
    }
}
