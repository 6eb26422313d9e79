namespace Fernhallow;

/// <summary>The camera that looks at the village.</summary>
public sealed class CameraRef : Singleton<CameraRef>
{
    public Camera MainCamera { get => field ?? Camera.Main!; set; } = null!;
}
