/*
 * Builds the settings window and connects its parts. Switch makes a round button with an on and an
 * off picture, and Sounds adds a volume slider to one. Way makes a text button without an action:
 * the two privacy buttons get their handlers here, the others go to SettingsUI and ContactHelp.
 * ContactHelp and ShowCCPAOrUMP are added to the window's sheet as components of their own.
 */
namespace Fernhallow.Presentation;

/// <summary>Three switches, two of them with a slider, and the ways to what else can be chosen or read.</summary>
internal static class SettingsWindow
{
    internal static SceneObject Compose()
    {
        var music = Sounds("icon-music", Ui.Key("Settings_Music"), -230, ACollectionGroup.MUSIC);
        var fx = Sounds("icon-sound", Ui.Key("Settings_Sounds"), 0, ACollectionGroup.SFX);
        var vibration = Switch("icon-vibration", Ui.Key("Settings_Vibration"), 230);
        var language = Way(Ui.Key("Settings_Language"), UiLook.Primary);
        var credits = Way(Ui.Key("Settings_Credits"), UiLook.Secondary);
        var help = Way(Ui.Key("Settings_Help"), UiLook.Secondary);
        // Of these two a player sees one, at most.
        var films = Way(Ui.Key("Settings_Privacy"), UiLook.Secondary);
        var sale = Way(Ui.Key("Settings_Privacy"), UiLook.Secondary);
        // One component holds both privacy buttons, and its methods become their actions.
        var privacy = new ShowCCPAOrUMP { _privacyOptionsButton = films, _doNotSellMyDataButton = sale };
        films.Button().Clicked += privacy.OpenPrivacyOptionsSettings;
        sale.Button().Clicked += privacy.OpenDoNotSellMyDataSettings;
        // Both texts start empty; their labels go to ContactHelp.
        var version = Ui.Text("", RectLayout.At(0, 0, 160, 26, 50, 30), 17, align: TextAlign.Left);
        var id = Ui.Text("", RectLayout.At(1, 0, 560, 26, -50, 30), 17, align: TextAlign.Right);
        var contact = new ContactHelp { userIDText = id.Label(), gameVersionText = version.Label(), helpButton = help.Button() };
        var window = new SettingsUI
        {
            Music = music,
            Fx = fx,
            Vibration = vibration,
            languageButton = language.Button(),
            creditsButton = credits.Button(),
        };
        // Sounds doesn't place its slider anywhere, so each one is listed beside its button. The
        // "!" holds for music and fx because Sounds sets Volume; vibration comes straight from
        // Switch and has none.
        return Ui.Hold(window, WindowIDs.SETTINGS_WINDOW_ID, Ui.Window(Ui.Key("Settings_Title"), 1000, 590, Ui.GoBack,
            music.Button.Owner,
            music.Volume!.Owner,
            fx.Button.Owner,
            fx.Volume!.Owner,
            vibration.Button.Owner,
            Ui.Row(RectLayout.Row(0, 100, 68, 60, 60), 22, language, credits, help, films, sale),
            version,
            id).With(contact, privacy));
    }

    private static SettingsUI.Switch Switch(string icon, Words caption, float x)
    {
        // Both pictures take the same corner of the button, so they would cover each other if
        // shown together.
        var off = Ui.Picture("icon-cancel", RectLayout.At(1, 1, 46, 46, 2, -4)).Named("Off");
        var on = Ui.Picture("icon-confirm", RectLayout.At(1, 1, 46, 46, 2, -4)).Named("On");
        var button = Ui.RoundButton(icon, caption, null, RectLayout.Center(128, 136, x, 86), onPaper: true).Holding(on, off);
        return new SettingsUI.Switch(button.Button(), on, off);
    }

    /// <summary>A switch for what can also be made quieter.</summary>
    private static SettingsUI.Switch Sounds(string icon, Words caption, float x, ACollectionGroup track)
    {
        var volume = new AudioSliderControl { _audioChannel = track };
        // The slider's own callback does nothing; the control added to it knows the track. It
        // shares the x of its switch, so the two line up.
        Ui.Slider(1, 0, 1, static _ => { }, RectLayout.Center(166, 40, x, -50)).With(volume);
        return Switch(icon, caption, x) with { Volume = volume };
    }

    private static SceneObject Way(Words words, UiLook look) => Ui.TextButton(words, null, RectLayout.Center(204, 92), look);
}
