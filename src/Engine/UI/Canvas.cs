namespace Fernhallow.Engine;

/// <summary>Where a canvas is drawn.</summary>
public enum CanvasMode
{
    /// <summary>Over the world; one unit of its objects in the world is one pixel of the screen.</summary>
    Overlay,
    /// <summary>Fills the view of the main camera and is sorted among the sprites.</summary>
    Camera,
    /// <summary>Stands in the world, one unit being one unit of the world, and is sorted among the sprites.</summary>
    World,
}

/// <summary>
/// The root of a part of the UI. Switching the component off hides everything on it, while its objects stay alive, started and subscribed.
/// A canvas below another one keeps the other's view and only has an order of its own.
/// </summary>
public sealed class Canvas : Component
{
    public CanvasMode Mode { get; set; }

    /// <summary>The layer among the sprites; overlays compare it among themselves.</summary>
    public string SortingLayer { get; set; } = "Default";

    /// <summary>Larger is drawn later, within the sorting layer.</summary>
    public int Order { get; set; }

    /// <summary>The size for which the UI is composed. The canvas scales it to the screen.</summary>
    public Vector2 ReferenceSize { get; set; } = new(1920, 1080);

    /// <summary>0 keeps the reference width, 1 the reference height, values between mix both.</summary>
    public float Match { get; set; } = 0.5f;

    /// <summary>Pixels of the screen for one unit of the canvas.</summary>
    public float Scale { get; private set; } = 1;
}
