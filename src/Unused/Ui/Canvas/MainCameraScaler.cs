namespace Fernhallow;

/// <summary>
/// Changes the view of a camera so that a scene that was made for one shape of window fits into others. A camera with a
/// <see cref="CameraRig"/> doesn't need this.
/// </summary>
public sealed class MainCameraScaler : FitsScreen
{
    private const float NarrowAspect = 0.5f;

    public static MainCameraScaler? Instance => Scenes.The<MainCameraScaler>();

    public bool IsEnabled { get; set; } = true;
    public Camera? myCamera { get; set; }
    public int targetWidth { get; set; } = 750;
    public int targetHeight { get; set; } = 1334;
    public ScaleType type { get; set; }

    /// <summary>
    /// Half of the visible height in units of the world, for a window with the aspect ratio of <see cref="targetWidth"/> and
    /// <see cref="targetHeight"/>.
    /// </summary>
    public float OrthographicSize
    {
        get;
        set
        {
            field = value;
            if (HasOwner) Fit();
        }
    } = 5;

    /// <summary>Half of the visible height in the current window, in units of the world.</summary>
    public float currentOrthographicSize { get; private set; }

    protected override void Fit()
    {
        if (!IsEnabled) return;
        var aspect = Screen.Size.X / Screen.Size.Y;
        var byWidth = OrthographicSize * targetWidth / targetHeight / aspect;
        currentOrthographicSize = type switch
        {
            ScaleType.Width => byWidth,
            ScaleType.Middle => (OrthographicSize + byWidth) / 2,
            ScaleType.AspectRatioDepending when aspect < NarrowAspect => byWidth,
            _ => OrthographicSize,
        };
        if (myCamera.Alive()) myCamera.OrthographicSize = currentOrthographicSize;
    }
}
