namespace Fernhallow;

/// <summary>Fits the canvas of the same object to narrow and wide windows, so that nothing on it is cut off.</summary>
public sealed class CanvasScalerController : FitsScreen
{
    public DeviceOrientation deviceOrientation { get; set; } = DeviceOrientation.Landscape;
    public CanvasScalerConfig portraitConfig { get; set; } = new(new(0.45f, 0), new(0.75f, 1));
    public CanvasScalerConfig landscapeConfig { get; set; } = new(new(1.4f, 0.15f), new(2, 0.8f));

    /// <summary>At once: what lies on it may be measured before the first frame.</summary>
    protected override void OnEnabled() => OnFrame();

    protected override void Fit() =>
        Require<Canvas>().Match = (deviceOrientation == DeviceOrientation.Portrait ? portraitConfig : landscapeConfig)
            .MatchAt(Screen.Size.X / Screen.Size.Y);
}
