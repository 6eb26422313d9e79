/*
 * Builds the controls first, hands the buttons, marks and sliders to a SettingsUI, and places the
 * same objects in the window. The work is divided: SettingsUI connects the switches and the
 * buttons for languages and credits when it starts, while the clicks that lead to the account,
 * help and privacy windows are connected here. The switch for notifications is separate from
 * SettingsUI and works through its own components.
 */
namespace Fernhallow;

/// <summary>Composes <see cref="SettingsUI"/>: a row of switches, and below it a row of buttons for other windows.</summary>
internal static class SettingsWindow
{
    /// <summary>
    /// Distance between the columns of switches, whose middles stand at -300, 0 and 300.
    /// </summary>
    private const float Spacing = 300;

    internal static SceneObject Compose()
    {
        var music = Sounds("icon-music", Ui.Key("Settings_Music"), -Spacing, ACollectionGroup.MUSIC);
        var fx = Sounds("icon-sound", Ui.Key("Settings_Sounds"), 0, ACollectionGroup.SFX);
        var vibration = Switch("icon-vibration", Ui.Key("Settings_Vibration"), Spacing);
        var language = LinkButton(Ui.Key("Settings_Language"));
        var credits = LinkButton(Ui.Key("Settings_Credits"));
        var help = LinkButton(Ui.Key("Settings_Help"));
        var privacy = LinkButton(Ui.Key("Settings_Privacy"));
        var account = LinkButton(Ui.Key("Settings_Account"));
        account.Button().Clicked += static () =>
        {
            // Showing the account window hides this one, so this one is put at the start of the
            // queue, as SettingsUI does for the languages. Help and privacy open without hiding it
            // and need no such entry.
            MenuController.Instance.ShowWindow(AccountWindow.Id, hideOtherWindows: true);
            MenuController.Instance.AddWindowAtQueueStart(WindowIDs.SETTINGS_WINDOW_ID);
        };
        help.Button().Clicked += static () => MenuController.Instance.ShowWindow(HelpWindow.Id, hideOtherWindows: false);
        privacy.Button().Clicked += static () => MenuController.Instance.ShowWindow(PrivacyWindow.Id, hideOtherWindows: false);
        // The privacy button isn't handed over, because its click is already connected and
        // ShowLinks doesn't hide it.
        var window = new SettingsUI
        {
            Music = music,
            Fx = fx,
            Vibration = vibration,
            languageButton = language.Button(),
            creditsButton = credits.Button(),
            accountButton = account.Button(),
            HelpButton = help.Button(),
        };
        // Volume can't be null for music and fx, because Sounds sets it. A switch that comes
        // straight from Switch has none.
        return Ui.WindowCanvas(window, WindowIDs.SETTINGS_WINDOW_ID, Ui.Window(Ui.Key("Settings_Title"), 1160, 590, Ui.GoBack,
            Ui.Inset(RectLayout.Center(1072, 304, 0, 44),
                Ui.View(RectLayout.Row(0, 250, 7, 7, 7), Ui.StretchedImage("store-village", RectLayout.Fill()))),
            music.Button.Owner,
            music.Volume!.Owner,
            fx.Button.Owner,
            fx.Volume!.Owner,
            vibration.Button.Owner,
            Messages(Spacing),
            Ui.Row(RectLayout.Row(0, 100, 76, 38, 38), 16, account, language, credits, help, privacy),
            Ui.Text(Ui.Key(OperatingSystem.IsMacOS() ? "Settings_FullScreenOnMac" : "Settings_FullScreen"),
                RectLayout.Row(0, 34, 34, 60, 60), 24)));
    }

    /// <summary>
    /// Attaches both marks; SettingsUI.Switch.Show later leaves one of them active. The button gets
    /// no action here, because SettingsUI adds it.
    /// </summary>
    private static SettingsUI.Switch Switch(string icon, UiText caption, float x)
    {
        var (on, off) = (Mark("On", "icon-confirm"), Mark("Off", "icon-cancel"));
        var button = Ui.RoundButton(icon, caption, null, RectLayout.Center(128, 136, x, 86), onPaper: true).Holding(on, off);
        return new SettingsUI.Switch(button.Button(), on, off);
    }

    /// <summary>Switch for the system notifications that remind the player of the village.</summary>
    private static SceneObject Messages(float x)
    {
        // These marks go to ToggleNotifications and not to a SettingsUI.Switch.
        var (on, off) = (Mark("On", "icon-confirm"), Mark("Off", "icon-cancel"));
        return new SceneObject("Messages")
        {
            Rect = RectLayout.Center(128, 136, x, 86),
            Components =
            {
                new Image { Sprite = Sprites.Get("ui-round-button"), IsRound = true },
                new Toggle(),
                new ToggleNotifications { statusOn = on, statusOff = off },
            },
            Children =
            {
                Ui.Image("icon-bell", RectLayout.At(0.5f, 1, 66, 66, 0, -28)),
                Ui.Text(Ui.Key("Settings_Messages"), RectLayout.At(0.5f, 0, 190, 36, 0, -24), 25, FontWeight.ExtraBold),
                on,
                off,
            },
        };
    }

    /// <summary>A switch with a volume slider below it.</summary>
    private static SettingsUI.Switch Sounds(string icon, UiText caption, float x, ACollectionGroup track)
    {
        var volume = new AudioSliderControl { _audioChannel = track };
        // The callback is empty because the attached AudioSliderControl knows the track. The
        // slider's middle lies 136 below the button's, at -50 instead of 86. Compose reaches the
        // slider through Volume.Owner.
        Ui.Slider(1, 0, 1, static _ => { }, RectLayout.Center(166, 40, x, -50)).With(volume);
        return Switch(icon, caption, x) with { Volume = volume };
    }

    /// <summary>Small sprite in a switch's corner, which shows whether the switch is on or off.</summary>
    private static SceneObject Mark(string name, string sprite) => Ui.Image(sprite, RectLayout.At(1, 1, 46, 46, 2, -4)).Named(name);

    /// <summary>
    /// Has no action yet: Compose or SettingsUI must add one to Clicked.
    /// </summary>
    private static SceneObject LinkButton(UiText text) => Ui.TextButton(text, null, RectLayout.Center(204, 92), ButtonStyle.Secondary);
}
