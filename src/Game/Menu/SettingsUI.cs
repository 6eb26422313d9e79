namespace Fernhallow;

/// <summary>
/// Window with switches for music, sounds and vibration, and with buttons for the languages, the credits and the account.
/// </summary>
public sealed class SettingsUI : MenuWindow, IHasAccountButton
{
    /// <summary>Switch of the settings: its button, the sprites that mean on and off, and its volume slider, if it has one.</summary>
    public sealed record Switch(Button Button, SceneObject On, SceneObject Off, AudioSliderControl? Volume = null)
    {
        internal void Show(bool isOn) => (On.Active, Off.Active) = (isOn, !isOn);
    }

    public required Switch Music { get; init; }
    public required Switch Fx { get; init; }
    public required Switch Vibration { get; init; }
    public required Button languageButton { get; init; }
    public required Button creditsButton { get; init; }
    public required Button accountButton { get; init; }

    /// <summary>Button that opens the window for mails to the support.</summary>
    public required Button HelpButton { get; init; }

    public bool IsMusicOn { get => IsOn(ACollectionGroup.MUSIC); set => Set(ACollectionGroup.MUSIC, value); }

    public bool IsSfxOn { get => IsOn(ACollectionGroup.SFX); set => Set(ACollectionGroup.SFX, value); }

    protected override void OnStarted()
    {
        Bind(Music, ACollectionGroup.MUSIC);
        Bind(Fx, ACollectionGroup.SFX);
        Vibration.Button.Clicked += () => Vibration.Show(SettingsManager.Instance.AreHapticsOn = !SettingsManager.Instance.AreHapticsOn);
        languageButton.Clicked += () =>
        {
            MenuController.Instance.ShowWindow(WindowIDs.LANGUAGES_WINDOW_ID, hideOtherWindows: true);
            MenuController.Instance.AddWindowAtQueueStart(ID);
        };
        creditsButton.Clicked += () => MenuController.Instance.ShowWindow(WindowIDs.CREDITS_WINDOW_ID, hideOtherWindows: false);
        Vibration.Show(SettingsManager.Instance.AreHapticsOn);
        Vibration.Button.Owner.Active = SettingsManager.CanVibrate;
        ShowLinks();
        OnStartShowAnimation += ShowLinks;
        Listen(() => CCPA.Answered += ShowLinks, () => CCPA.Answered -= ShowLinks);
    }

    /// <summary>
    /// Hides the button for accounts while accounts can't be used, and the button for help while there is no mail address for this player.
    /// The player's age and choices can change in a window above this one.
    /// </summary>
    private void ShowLinks()
    {
        accountButton.Owner.Active = CloudManager.IsAvailable;
        HelpButton.Owner.Active = Scenes.Find<ContactHelp>(includeInactive: true) is { HasAddress: true };
    }

    private static void Bind(Switch shown, ACollectionGroup track)
    {
        shown.Show(IsOn(track));
        shown.Volume?.Moved += () => shown.Show(IsOn(track));
        shown.Button.Clicked += () =>
        {
            Set(track, !IsOn(track));
            shown.Show(IsOn(track));
            shown.Volume?.Refresh();
        };
    }

    private static bool IsOn(ACollectionGroup track) => ToolAudioManager.GetVolumeLevelForTrack(track) > 0;

    private static void Set(ACollectionGroup track, bool isOn) => ToolAudioManager.SaveVolumeLevel(track, isOn ? 1 : 0);
}
