namespace Fernhallow.Presentation;

/// <summary>The camera that looks at the village.</summary>
public sealed class CameraRef : Singleton<CameraRef>
{
    public Camera MainCamera { get => field ?? Camera.Main!; set; } = null!;
}

/// <summary>The camera of this object, for scenes that film with several.</summary>
public sealed class MainCameraRef : Singleton<MainCameraRef>
{
    public Camera MainCamera => field ??= Owner.Get<Camera>()!;

    public Camera? canvasCamera { get; set; }
}

/// <summary>The camera that draws the menus. Menus that lie over everything need none.</summary>
public sealed class MenuCameraRef : Singleton<MenuCameraRef>
{
    public Camera? MenuCamera { get; set; }
}
