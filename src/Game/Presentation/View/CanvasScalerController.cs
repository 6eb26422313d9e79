namespace Fernhallow.Presentation;

/// <summary>Fits the canvas of the same object to narrow and wide windows, so that nothing on it is cut off.</summary>
public sealed class CanvasScalerController : Component
{
    private float currentAspect;

    public DeviceOrientation deviceOrientation { get; set; } = DeviceOrientation.Landscape;
    public CanvasScalerConfig portraitConfig { get; set; } = new(new(0.45f, 0), new(0.75f, 1));
    public CanvasScalerConfig landscapeConfig { get; set; } = new(new(1.4f, 0.15f), new(2, 0.8f));

    protected override void OnEnabled() => Fit();

    protected override void OnFrame() => Fit();

    private void Fit()
    {
        var aspect = Screen.Size.X / Screen.Size.Y;
        if (aspect == currentAspect) return;
        currentAspect = aspect;
        Require<Canvas>().Match = (deviceOrientation == DeviceOrientation.Portrait ? portraitConfig : landscapeConfig).MatchAt(aspect);
    }
}
