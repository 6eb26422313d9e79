namespace Fernhallow.Engine;

// When an object is touched, the engine looks for a handler on this object, and then on its parents. Only the first object with a handler
// gets the touch.

public interface IPressed
{
    void OnPressed(Pointer pointer);
}

/// <summary>Handles the release of a finger that has pressed this object, wherever the finger is now.</summary>
public interface IReleased
{
    void OnReleased(Pointer pointer);
}

/// <summary>Handles a press and release on this object, without a drag in between.</summary>
public interface IClicked
{
    /// <summary>Whether this object takes clicks. If not, they go to the next parent with a handler.</summary>
    bool WantsClicks => true;

    void OnClicked(Pointer pointer);
}

public interface IDragged
{
    /// <summary>Whether this object can be dragged now. If not, the next parent with a handler is dragged.</summary>
    bool WantsDrags => true;

    void OnDragBegan(Pointer pointer) { }

    void OnDragged(Pointer pointer);

    void OnDragEnded(Pointer pointer) { }
}

/// <summary>Handles an object that was dragged and released over this object.</summary>
public interface IDropped
{
    void OnDropped(Pointer pointer);
}

/// <summary>
/// Handles the mouse, or a finger on the screen, when it enters or leaves this object. All parents of the object under the pointer are
/// called, too.
/// </summary>
public interface IHovered
{
    void OnHoverBegan(Pointer pointer);

    void OnHoverEnded(Pointer pointer) { }
}

public interface IScrolled
{
    void OnScrolled(Pointer pointer);
}

public interface ISelected
{
    void OnSelected();

    void OnDeselected() { }
}

/// <summary>Handles a tap on a <see cref="TapArea"/> of this object or of one of its descendants.</summary>
public interface ITapped
{
    void OnTapped(Pointer pointer);
}
