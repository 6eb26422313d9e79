namespace Fernhallow.Engine;

/// <summary>The one entry for fingers and mouse. Positions are pixels of the screen from the bottom left.</summary>
public static class Touches
{
    /// <summary>Acts at once: when it returns, handlers have run and the selection has moved.</summary>
    public static void Touch(int finger, TouchPhase phase, Vector2 position) { }

    /// <summary>The mouse is here, pressed or not.</summary>
    public static void Hover(Vector2 position) { }

    /// <summary>Turns of the wheel, up and right positive.</summary>
    public static void Wheel(Vector2 position, Vector2 amount) { }

    /// <summary>Forgets all fingers, as when the window loses focus.</summary>
    public static void Clear() { }

    internal static void EndFrame() { }
}
