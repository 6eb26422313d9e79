namespace Fernhallow.Engine;

/// <summary>What a handler learns about the touch. Positions are pixels of the screen from the bottom left.</summary>
public sealed class Pointer
{
    public int Finger { get; internal set; }

    public Vector2 Position { get; internal set; }

    /// <summary>Way since the last event of this finger; none in a frame in which it rests.</summary>
    public Vector2 Delta { get; internal set; }

    public Vector2 PressPosition { get; internal set; }

    /// <summary>The front object of the UI under the finger now.</summary>
    public SceneObject? Over { get; internal set; }

    /// <summary>The object whose handler took the press.</summary>
    public SceneObject? Pressed { get; internal set; }

    /// <summary>The object that follows the finger.</summary>
    public SceneObject? Dragged { get; internal set; }

    public bool IsDragging { get; internal set; }

    /// <summary>1 for a tap, 2 for the second within a short time at the same place.</summary>
    public int TapCount { get; internal set; }

    /// <summary>Turns of the wheel.</summary>
    public Vector2 Wheel { get; internal set; }

    /// <summary>Moved so far since the press that it means a drag.</summary>
    internal bool HasTravelled { get; set; }

    /// <summary>The press can still become a click.</summary>
    internal bool CanClick { get; set; }
}
