namespace Fernhallow;

/// <summary>The camera of this object, for scenes that film with several.</summary>
public sealed class MainCameraRef : Singleton<MainCameraRef>
{
    public Camera MainCamera => field ??= Owner.Get<Camera>()!;

    public Camera? canvasCamera { get; set; }
}
