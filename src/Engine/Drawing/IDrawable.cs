namespace Fernhallow.Engine;

/// <summary>Something that draws itself: a sprite, particles, a piece of the UI.</summary>
public interface IDrawable
{
    /// <param name="worldToPixels">To pixels of the surface, counted from its bottom left, y upwards.</param>
    void Draw(Painter painter, in Matrix3x2 worldToPixels);
}

/// <summary>On an object that draws all renderers below it itself, in its own order, as a canvas does.</summary>
public interface IDrawsChildren;
