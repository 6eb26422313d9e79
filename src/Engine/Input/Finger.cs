namespace Fernhallow.Engine;

/// <summary>A finger on the screen, or the pressed mouse.</summary>
public sealed class Finger
{
    internal Finger(int id, Vector2 position)
    {
        (Id, PressTime) = (id, Touches.EventTime);
        Pointer = new Pointer { Finger = id, Position = position, PressPosition = position };
    }

    public int Id { get; }

    public Vector2 Position => Pointer.Position;

    public Vector2 PressPosition => Pointer.PressPosition;

    /// <summary>In real seconds.</summary>
    public double PressTime { get; }

    public bool StartedOverUI { get; internal set; }

    public bool IsOverUI => Pointer.Over != null;

    /// <inheritdoc cref="Pointer.TapCount"/>
    public int TapCount => Pointer.TapCount;

    internal Pointer Pointer { get; }

    /// <summary>It pulls something of the world along, and the map stays where it is.</summary>
    public bool DragsWorldObject { get; set; }

    /// <summary>
    /// What of the UI follows it. Given to a finger that came down beside that, it feels the drag as if it had begun there, while a tap
    /// still reaches the world; null gives the finger back.
    /// </summary>
    public SceneObject? DragTarget
    {
        get => Pointer.Dragged;
        set => Pointer.Dragged = value;
    }

    /// <summary>What it pressed in the world.</summary>
    internal TapArea? TapArea { get; set; }

    /// <summary>What lay under it when it came, whether or not that was meant.</summary>
    internal object? HitTarget { get; set; }

    /// <summary>It was meant for what lay there before.</summary>
    internal bool HitsStaleTarget { get; set; }

    /// <summary>It came while no tap counts yet.</summary>
    internal bool IsLockedOut { get; set; }
}
