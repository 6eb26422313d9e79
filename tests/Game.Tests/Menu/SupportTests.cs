/*
 * Checks the help window with its support mail, and the volume sliders of the settings. The mail
 * is caught as a link in the game's Opened list and taken apart again. The slider test follows a
 * volume from the control to the audio manager, into the save and back. Every test gets its own
 * HeadlessGame, with the content registered after it is made.
 */
namespace Fernhallow.Tests;

public sealed class SupportTests : IDisposable
{
    private readonly HeadlessGame _game = new();

    public SupportTests() => GameSetup.RegisterContent();

    public void Dispose() => _game.Dispose();

    /// <summary>
    /// The two ages stand on both sides of the limit: 15 gets the address for minors, 16 the
    /// general one. The second address and level contain a plus sign, which has to be escaped in
    /// the link.
    /// </summary>
    [Theory]
    [InlineData(15, "young@example.org", "100 -", "es", "Los datos siguientes nos ayudan")]
    [InlineData(16, "help+game@example.org", "100 +", "en", "The next information will help us understand your issue.")]
    public void The_support_mail_describes_the_device_and_its_address_depends_on_the_age(
        int age, string address, string level, string language, string first)
    {
        Localization.Instance.SelectLanguage(language);
        Preferences.Set("PlayerAge", age);
        var help = new ContactHelp { SupportMail = "help+game@example.org", MinorsSupportMail = "young@example.org" };
        help.SetInquiry(EInquiryHelp.Bug);
        help.SendMailTo();
        var link = Assert.Single(_game.Opened);
        Assert.DoesNotContain('+', link);
        Assert.DoesNotContain(' ', link);
        // Split before unescaping, so that a question mark or ampersand inside the text, still
        // escaped here, cannot be taken for a separator. The parts are address, subject and body.
        var parts = link["mailto:".Length..].Split(["?subject=", "&body="], StringSplitOptions.None)
            .Select(Uri.UnescapeDataString).ToArray();
        Assert.Equal([address, $"Fernhallow - :{App.Version} - BUG"], parts[..2]);
        Assert.StartsWith(first, parts[2]);
        Assert.Contains($"Battery Level: {level}\r\n", parts[2]);
    }

    [Fact]
    public void The_help_window_shows_the_players_id_and_has_a_button_if_there_is_a_support_address()
    {
        // The dash is dropped and the b moves behind the d.
        Assert.Equal("acdb", ContactHelp.UserID("abc-d"));
        var (id, button) = (new Label(), new Button());
        var help = new ContactHelp { userIDText = id, helpButton = button, SupportMail = "" };
        var window = new SceneObject("help")
        {
            Components = { help },
            Children = { new SceneObject("id") { Components = { id } }, new SceneObject("button") { Components = { button } } },
        };
        _game.Spawn(window);
        _game.Step();
        Assert.Equal("ID: " + ContactHelp.UserID(App.DeviceId), id.Text);
        Assert.False(button.Owner.Active);
        help.SupportMail = "help@example.org";
        // Switching the window off and on makes it look at SupportMail again; the button hidden
        // for the empty address then appears.
        window.Active = false;
        window.Active = true;
        Assert.True(button.Owner.Active);
    }

    [Fact]
    public void A_volume_slider_works_at_once_and_its_value_is_saved()
    {
        var sources = new AudioManager();
        var audio = new ToolAudioManager { _aManager = sources };
        var (slider, control) = (new Slider(), new AudioSliderControl { _audioChannel = ACollectionGroup.SFX });
        _game.Spawn(new SceneObject("services")
        { Components = { new Zelt { audioManager = audio, popUpManager = new(), adsManager = new() }, sources, audio } });
        _game.Spawn(new SceneObject("slider") { Components = { slider, control } });
        _game.Step();
        Assert.Equal(1, slider.Value);
        slider.Value = 0.5f;
        var half = ToolAudioManager.GetVolumeForTrack(ACollectionGroup.SFX);
        // Half the slider is 20·log10(0.5), about -6 decibels. Zero has no logarithm, so it ends
        // at the floor of -80.
        Assert.Equal(-6, half, 0.1f);
        slider.Value = 0;
        Assert.Equal(-80, ToolAudioManager.GetVolumeForTrack(ACollectionGroup.SFX));
        slider.Value = 0.5f;

        audio.Init(); // sets the volume from the save, as the next start of the game does
        Assert.Equal(half, ToolAudioManager.GetVolumeForTrack(ACollectionGroup.SFX), 0.01f);
        // Moves the slider away without telling its listeners, so the saved 0.5 is kept and
        // Refresh has something to restore.
        slider.SetQuietly(0);
        control.Refresh();
        Assert.Equal(0.5f, slider.Value, 0.001f);

        _game.Run(2);
        // Earlier sounds must be over, so that the single click below can only come from the new
        // change.
        Assert.Empty(Sounds.Playing);
        slider.Value = 0.7f; // the player hears the new volume
        Assert.StartsWith(AudioKeys.BUTTON_CLICK, Sounds.Playing.Single().Clip!.Name);
    }
}
