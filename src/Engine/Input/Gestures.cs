namespace Fernhallow.Engine;

/// <summary>What fingers and wheel did to the world since the last frame. Touches that began over the UI don't count.</summary>
public static class Gestures
{
    private static readonly ResetAtRestart _reset = new(Clear);

    /// <summary>How far the map is to follow, in pixels of the screen.</summary>
    public static Vector2 Pan { get; internal set; }

    /// <summary>A finger moved so far that its release is no tap.</summary>
    public static bool IsPanning { get; internal set; }

    /// <summary>Old spread of two fingers ÷ new spread: multiplies the lens size. 1 for none.</summary>
    public static float Pinch { get; internal set; } = 1;

    /// <summary>The middle between the two fingers, or the mouse when the wheel turned.</summary>
    public static Vector2 ZoomCenter { get; internal set; }

    /// <summary>Turns of the wheel outside of scroll views; up is positive.</summary>
    public static float Wheel { get; internal set; }

    internal static void Clear()
    {
        Pan = Vector2.Zero;
        Pinch = 1;
        Wheel = 0;
    }
}
