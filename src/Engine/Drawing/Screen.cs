namespace Fernhallow.Engine;

/// <summary>Surface on which the game is drawn, in real pixels.</summary>
public static class Screen
{
    public static int Width { get; private set; } = 1920;

    public static int Height { get; private set; } = 1080;

    /// <summary>Number of pixels in one point of the desktop, such as 2 on a high-density display.</summary>
    public static float Scale { get; private set; } = 1;

    public static Vector2 Size => new(Width, Height);

    /// <summary>Number of images that the display shows per second.</summary>
    public static float RefreshRate { get; internal set; } = 60;

    /// <summary>
    /// Asks the host for a surface with this number of pixels. If the display is too small, the surface becomes smaller, but keeps the same
    /// shape.
    /// </summary>
    public static void Resize(int width, int height) => App.Services.Resize(width, height);

    /// <summary>Sets the size of the surface. The host calls this after every change.</summary>
    public static void SetSize(int width, int height, float scale)
    {
        Width = Math.Max(1, width);
        Height = Math.Max(1, height);
        Scale = scale;
        // Cameras and canvases must be updated before the next frame. Otherwise, UI elements next to an object of the world would follow
        // one frame late.
        CameraRig.ApplyAll();
        Canvas.PlaceAll();
    }
}
