namespace Fernhallow;

/// <summary>Sets the lens of a camera so that a scene made for one shape of window can be seen in all. A camera on a rig needs
/// none.</summary>
public sealed class MainCameraScaler : FitsScreen
{
    private const float NarrowAspect = 0.5f;

    public static MainCameraScaler? Instance => Scenes.The<MainCameraScaler>();

    public bool IsEnabled { get; set; } = true;
    public Camera? myCamera { get; set; }
    public int targetWidth { get; set; } = 750;
    public int targetHeight { get; set; } = 1334;
    public ScaleType type { get; set; }

    /// <summary>Half the height that is seen in a window of the target's shape.</summary>
    public float OrthographicSize
    {
        get;
        set
        {
            field = value;
            if (HasOwner) Fit();
        }
    } = 5;

    /// <summary>The same in this window.</summary>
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
