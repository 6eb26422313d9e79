namespace Fernhallow;

/// <summary>Makes known the registry of assets, and what the framework shows over every scene.</summary>
public static class FrameworkSetup
{
    public static void Register()
    {
        ScreenOverlay.Register();
        AssetReferencesData.Register();
        MainGame.Managers.Add(static () => new GameStatesUpdater());
    }
}
