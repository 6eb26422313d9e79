namespace Fernhallow.Presentation;

/// <summary>The window that shows the picture which was just taken.</summary>
[Seam("the window itself")]
public static class ScreenshotPreviewUI
{
    private static readonly ResetAtRestart _reset = new(static () => OnScreenshotPreviewClosed = null);

    /// <summary>The picture was looked at, and kept or shared.</summary>
    public static event Action? OnScreenshotPreviewClosed;

    public static void Close() => OnScreenshotPreviewClosed.Raise();
}
