namespace Fernhallow;

/// <summary>Positions and zooms of the village's camera, in the tutorial and during normal play.</summary>
public sealed class CameraSettingsS0 : DataAsset
{
    public float GameplayCameraZoom { get; set; } = 4;
    public float InitialZoomTutorial { get; set; } = 0.9f;
    public float TargetZoomTutorial { get; set; } = 1.3f;
    public float CameraSpeedTutorial { get; set; } = 6;
    public Vector2 InitialCameraPosition { get; set; }
    public Vector2 CinematicTutorialPosition { get; set; }
}
