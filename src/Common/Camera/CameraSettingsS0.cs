namespace Fernhallow;

/// <summary>Where the village's camera stands at which moment.</summary>
public sealed class CameraSettingsS0 : DataAsset
{
    public float GameplayCameraZoom { get; set; } = 4;
    public float InitialZoomTutorial { get; set; } = 0.9f;
    public float TargetZoomTutorial { get; set; } = 1.3f;
    public float CameraSpeedTutorial { get; set; } = 6;
    public Vector2 InitialCameraPosition { get; set; }
    public Vector2 CinematicTutorialPosition { get; set; }
}
