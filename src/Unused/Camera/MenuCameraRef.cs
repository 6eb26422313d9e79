namespace Fernhallow;

/// <summary>Makes the camera that draws the menus available everywhere. Menus that are drawn over everything need no camera.</summary>
public sealed class MenuCameraRef : Singleton<MenuCameraRef>
{
    public Camera? MenuCamera { get; set; }
}
