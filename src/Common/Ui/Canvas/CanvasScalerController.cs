namespace Fernhallow;

/// <summary>Scales the canvas on the same object in narrow and wide windows, so that nothing is cut off.</summary>
public sealed class CanvasScalerController : FitsScreen
{
    public DeviceOrientation deviceOrientation { get; set; } = DeviceOrientation.Landscape;
    public CanvasScalerConfig portraitConfig { get; set; } = new(new(0.45f, 0), new(0.75f, 1));
    public CanvasScalerConfig landscapeConfig { get; set; } = new(new(1.4f, 0.15f), new(2, 0.8f));

    /// <summary>Scales the canvas at once, because elements on it may be measured before the first frame.</summary>
    protected override void OnEnabled() => OnFrame();

    protected override void Fit() =>
        Require<Canvas>().Match = (deviceOrientation == DeviceOrientation.Portrait ? portraitConfig : landscapeConfig)
            .MatchAt(Screen.Size.X / Screen.Size.Y);
}
