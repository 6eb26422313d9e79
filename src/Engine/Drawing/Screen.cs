namespace Fernhallow.Engine;

/// <summary>The drawable surface, in real pixels.</summary>
public static class Screen
{
    public static int Width { get; private set; } = 1920;

    public static int Height { get; private set; } = 1080;

    /// <summary>Pixels for one point of the desktop: 2 on a high-density display.</summary>
    public static float Scale { get; private set; } = 1;

    public static Vector2 Size => new(Width, Height);

    /// <summary>Pictures that the display shows in a second.</summary>
    public static float RefreshRate { get; internal set; } = 60;

    /// <summary>Asks the host for a surface of this many pixels. One that the display has no room for becomes smaller in the same
    /// shape.</summary>
    public static void Resize(int width, int height) => App.Services.Resize(width, height);

    /// <summary>The host tells every change of its surface.</summary>
    public static void SetSize(int width, int height, float scale)
    {
        Width = Math.Max(1, width);
        Height = Math.Max(1, height);
        Scale = scale;
        CameraRig.ApplyAll(); // before the next frame, or what hangs beside something in the world would be late by one
        Canvas.PlaceAll();
    }
}
