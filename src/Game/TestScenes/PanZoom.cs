namespace Fernhallow;

/// <summary>Zooms the camera with two fingers, in scenes whose camera has no other controls. It also works with recorded touches.</summary>
public sealed class PanZoom : Component
{
    private const float Sensitivity = 0.01f;

    private float? _apart;

    public float zoomOutMin { get; init; } = 1;
    public float zoomOutMax { get; init; } = 8;

    protected override void OnFrame()
    {
        if (Fingers.Down is not [var first, var second] || Camera.Main is not { } camera)
        {
            _apart = null;
            return;
        }
        var apart = Vector2.Distance(first.Position, second.Position);
        camera.OrthographicSize = Math.Clamp(camera.OrthographicSize - (apart - (_apart ?? apart)) * Sensitivity, zoomOutMin, zoomOutMax);
        _apart = apart;
    }
}
