namespace Fernhallow;

/// <summary>The camera that draws the menus. Menus that lie over everything need none.</summary>
public sealed class MenuCameraRef : Singleton<MenuCameraRef>
{
    public Camera? MenuCamera { get; set; }
}
