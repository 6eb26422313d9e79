namespace Fernhallow.Presentation;

/// <summary>The photo mode. While it is on, everything hides that doesn't belong into a picture.</summary>
[Seam("the window, the photo itself and sharing it")]
public static class ScreenshotUI
{
    private static readonly ResetAtRestart _reset = new(() => (OnScreenshotEvent, OnScreenshotTaken, _mode) = (null, null, null));

    private static Listening? _mode;

    /// <summary>True when the mode begins, false when it ends.</summary>
    public static event Action<bool>? OnScreenshotEvent;

    public static event Action? OnScreenshotTaken;

    public static void Begin(bool isActive)
    {
        _mode?.Dispose();
        _mode = isActive ? Play.Enter(PlayMode.Photo, MenuController.Instance) : null;
        OnScreenshotEvent.Raise(isActive);
    }

    public static void Taken() => OnScreenshotTaken.Raise();
}
