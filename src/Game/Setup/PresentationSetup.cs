/*
 * Registers the shared assets first, then the factories of the audio, transition and fade services
 * and the overlay for popups, which the splash scene composes later.
 */
namespace Fernhallow;

/// <summary>Registers what every scene uses: fonts, texts, sounds, transitions and popups.</summary>
public static class PresentationSetup
{
    public static void Register()
    {
        Fonts.Register();
        // The sprite is looked up inside the factory, so the wipe's pattern isn't needed until the
        // material is requested.
        Resources.Register(TransitionController.MaterialPath, static () =>
            new Wipe { Pattern = Sprites.Get("overlay-wipe"), Color = Color.Hex("#2F5A41") });
        AudioDatabase.Register(GameContent.SoundsFolder);
        TextTables.Register(Path.Combine(GameContent.Folder, "texts"));
        Popups.Register();
        Splash.Services.Add(static () => new AudioManager());
        Splash.Services.Add(static () => new ToolAudioManager());
        Splash.Services.Add(static () => new TransitionController());
        Splash.Services.Add(static () => new CameraFade { Order = 2000 });
        Splash.Overlays.Add(static () => Popups.Place(new PopupNavigationController()));
    }
}
