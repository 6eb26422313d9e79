namespace Fernhallow.Engine;

/// <summary>Finger on the screen, or the mouse while its button is pressed.</summary>
public sealed class Finger
{
    internal Finger(int id, Vector2 position)
    {
        (Id, PressTime) = (id, Touches.EventTime);
        Pointer = new Pointer { Finger = id, Position = position, PressPosition = position, AimPosition = position };
    }

    public int Id { get; }

    public Vector2 Position => Pointer.Position;

    public Vector2 PressPosition => Pointer.PressPosition;

    /// <summary>Time at which the finger touched the screen, in real seconds.</summary>
    public double PressTime { get; }

    public bool StartedOverUI { get; internal set; }

    public bool IsOverUI => Pointer.Over != null;

    /// <inheritdoc cref="Pointer.TapCount"/>
    public int TapCount => Pointer.TapCount;

    internal Pointer Pointer { get; }

    /// <summary>Whether the finger drags an object of the world. The map doesn't move then.</summary>
    public bool DragsWorldObject { get; set; }

    /// <summary>
    /// UI object that follows the finger. Set this property to let another object continue the drag, as if the finger had pressed that
    /// object. Null ends the drag. If the finger is lifted without a drag, the object of the world under the finger still gets the tap.
    /// </summary>
    public SceneObject? DragTarget
    {
        get => Pointer.Dragged;
        set => Pointer.Dragged = value;
    }

    /// <summary>Area of the world that the finger has pressed.</summary>
    internal TapArea? TapArea { get; set; }

    /// <summary>Object under the finger when it touched the screen, even if the press was not meant for it.</summary>
    internal object? HitTarget { get; set; }

    /// <summary>Whether the press was meant for an object that has just disappeared or changed; see <see cref="ClickDebounce"/>.</summary>
    internal bool HitsStaleTarget { get; set; }

    /// <summary>Whether the finger touched the screen while taps were ignored; see <see cref="Touches.LockInput"/>.</summary>
    internal bool IsLockedOut { get; set; }
}
