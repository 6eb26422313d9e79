namespace Fernhallow.Presentation;

/// <summary>Makes known what the presentation offers by path.</summary>
public static class PresentationSetup
{
    public static void Register()
    {
        Fonts.Register();
        AudioDatabase.Register(Path.Combine(GameContent.Folder, "sounds"));
        TextTables.Register(Path.Combine(GameContent.Folder, "texts"));
    }
}
