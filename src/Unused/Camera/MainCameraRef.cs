namespace Fernhallow;

/// <summary>Makes the camera on the same object available everywhere. Scenes with several cameras need this.</summary>
public sealed class MainCameraRef : Singleton<MainCameraRef>
{
    public Camera MainCamera => field ??= Owner.Get<Camera>()!;

    public Camera? canvasCamera { get; set; }
}
