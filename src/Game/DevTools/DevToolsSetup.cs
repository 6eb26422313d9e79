namespace Fernhallow.DevTools;

/// <summary>Makes known what developers have at hand in every scene.</summary>
public static class DevToolsSetup
{
    public static void Register()
    {
        Splash.Services.Add(static () => new CheatsManager());
        if (CheatsManager.IsAllowed) Splash.Overlays.Add(PointerInput.Compose);
        SheetImport.Register();
    }
}
