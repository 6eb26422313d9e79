namespace Fernhallow.Engine;

// A touch looks for its handler from the object it meets upwards; the first that has one takes it.

public interface IPressed
{
    void OnPressed(Pointer pointer);
}

/// <summary>The finger that pressed this object was lifted, wherever it is now.</summary>
public interface IReleased
{
    void OnReleased(Pointer pointer);
}

/// <summary>Pressed and released on this object, without a drag between.</summary>
public interface IClicked
{
    /// <summary>Off, a click is meant for whatever lies above it in the tree.</summary>
    bool WantsClicks => true;

    void OnClicked(Pointer pointer);
}

public interface IDragged
{
    void OnDragBegan(Pointer pointer) { }

    void OnDragged(Pointer pointer);

    void OnDragEnded(Pointer pointer) { }
}

/// <summary>Something dragged was let go over this object.</summary>
public interface IDropped
{
    void OnDropped(Pointer pointer);
}

/// <summary>The mouse, or a finger that is down, comes and goes. All objects above the one it is over are told.</summary>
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

/// <summary>A <see cref="TapArea"/> on this object or below it was tapped in the world.</summary>
public interface ITapped
{
    void OnTapped(Pointer pointer);
}
