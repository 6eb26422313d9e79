/*
 * Registers the CheatsManager service and the sheet import in any case, but the pointer overlay,
 * the popup and the "cheats" command only if CheatsManager.IsAllowed holds at the moment Register
 * runs.
 */
namespace Fernhallow.DevTools;

/// <summary>Makes known what developers have at hand in every scene.</summary>
public static class DevToolsSetup
{
    public static void Register()
    {
        Splash.Services.Add(static () => new CheatsManager());
        if (CheatsManager.IsAllowed)
        {
            Splash.Overlays.Add(PointerInput.Compose);
            Popups.Add("CheatsPopup", CheatsController.Compose);
            DevCommands.Add("cheats", "opens the testers' menu", static _ => Open());
        }
        SheetImport.Register();
    }

    private static string? Open()
    {
        Zelt.CheatsManager?.OpenCheatsMenu();
        return null;
    }
}
