namespace Fernhallow;

/// <summary>Gives access to the camera that shows the village.</summary>
public sealed class CameraRef : Singleton<CameraRef>
{
    public Camera MainCamera { get => field ?? Camera.Main!; set; } = null!;
}
