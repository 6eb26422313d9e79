namespace Fernhallow.Engine;

/// <summary>
/// Size of an object in the layout of its parent. A value that is null is taken from the object's content or its rectangle.
/// </summary>
public sealed class LayoutItem : Component
{
    public float? Width { get; set; }

    public float? Height { get; set; }

    /// <summary>Share of the remaining space that the object gets in a row or column. With 0, it keeps its size.</summary>
    public float Grow { get; set; }

    /// <summary>Whether the layout ignores the object, so that it stays where its rectangle is.</summary>
    public bool Ignored { get; set; }
}
