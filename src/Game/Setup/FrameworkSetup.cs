namespace Fernhallow;

/// <summary>Registers the references to assets, and the overlay that covers the screen between scenes.</summary>
public static class FrameworkSetup
{
    public static void Register()
    {
        ScreenOverlay.Register();
        AssetReferencesData.Register();
        MainGame.Managers.Add(static () => new GameStatesUpdater());
    }
}
