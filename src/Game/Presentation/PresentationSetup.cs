/*
 * Registers the fonts, the wipe for transitions, and the folders of sounds and texts; the wipe is
 * given as a function that makes it, not as a finished object.
 */
namespace Fernhallow.Presentation;

/// <summary>Makes known what the presentation offers by path.</summary>
public static class PresentationSetup
{
    public static void Register()
    {
        Fonts.Register();
        Resources.Register(TransitionController.MaterialPath, static () => new Wipe { Order = Pictures.Get("overlay-wipe"), Color = Color.Hex("#2F5A41") });
        AudioDatabase.Register(Path.Combine(GameContent.Folder, "sounds"));
        TextTables.Register(Path.Combine(GameContent.Folder, "texts"));
    }
}
