/*
 * Keeps the vibration setting in the preferences and offers it through one object that survives
 * scene changes. Instance returns the living object, else one found in the scenes, else a new one.
 */
namespace Fernhallow.Core;

/// <summary>Whether the device may vibrate.</summary>
public sealed class SettingsManager : Component
{
    private const string HapticsKey = "HapticsOn";

    private static readonly ResetAtRestart _reset = new(() => _instance = null);

    private static SettingsManager? _instance;

    public static SettingsManager Instance
    {
        get
        {
            if (_instance.Alive()) return _instance;
            _instance = Scenes.Find<SettingsManager>();
            // _instance is assigned before the object enters the scene, so OnCreated recognises it
            // as the one and doesn't destroy it.
            if (_instance == null) Scenes.Add(new SceneObject(nameof(SettingsManager)) { Components = { (_instance = new SettingsManager()) } });
            return _instance;
        }
    }

    /// <summary>
    /// On until the player has chosen, as a missing key reads as 1.
    /// </summary>
    public bool AreHapticsOn { get => Preferences.GetInt(HapticsKey, 1) > 0; set => Preferences.Set(HapticsKey, value ? 1 : 0); }

    protected override void OnCreated()
    {
        if (_instance.Alive() && _instance != this)
        {
            Owner.Destroy();
            return;
        }
        _instance = this;
        Owner.KeepAcrossScenes();
    }
}
