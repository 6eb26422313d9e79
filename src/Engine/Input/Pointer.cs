namespace Fernhallow.Engine;

/// <summary>Data of a touch for its handlers. Positions are in pixels of the screen, counted from the bottom left corner.</summary>
public sealed class Pointer
{
    public int Finger { get; internal set; }

    public Vector2 Position { get; internal set; }

    /// <summary>Movement since the last event of this finger. Zero in a frame in which the finger doesn't move.</summary>
    public Vector2 Delta { get; internal set; }

    public Vector2 PressPosition { get; internal set; }

    /// <summary>
    /// Point on the pressed object that the player meant. It differs from <see cref="PressPosition"/> if the object has moved away while
    /// the player was about to press it.
    /// </summary>
    public Vector2 AimPosition { get; internal set; }

    /// <summary>Frontmost UI object under the finger.</summary>
    public SceneObject? Over { get; internal set; }

    /// <summary>Object whose handler was called for the press.</summary>
    public SceneObject? Pressed { get; internal set; }

    /// <summary>Object that follows the finger.</summary>
    public SceneObject? Dragged { get; internal set; }

    public bool IsDragging { get; internal set; }

    /// <summary>Number of quick taps at the same place: 1 for a single tap, 2 for the second tap of a double tap.</summary>
    public int TapCount { get; internal set; }

    /// <summary>Turns of the mouse wheel.</summary>
    public Vector2 Wheel { get; internal set; }

    /// <summary>Whether the finger has moved so far since the press that this is a drag.</summary>
    internal bool HasTravelled { get; set; }

    /// <summary>Whether the press can still become a click.</summary>
    internal bool CanClick { get; set; }
}
