namespace Fernhallow;

/// <summary>Makes the camera of its object available everywhere, in scenes with several cameras.</summary>
public sealed class MainCameraRef : Singleton<MainCameraRef>
{
    public Camera MainCamera => field ??= Owner.Get<Camera>()!;

    public Camera? canvasCamera { get; set; }
}
