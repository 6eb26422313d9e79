namespace Fernhallow.Engine;

/// <summary>Object that draws itself, such as a sprite, particles or a part of the UI.</summary>
public interface IDrawable
{
    /// <param name="worldToPixels">Converts to pixels of the surface, counted from the bottom left corner, with y upwards.</param>
    void Draw(Painter painter, in Matrix3x2 worldToPixels);
}

/// <summary>Marks a component that draws the renderers of all descendants itself, in its own order, as <see cref="Canvas"/> does.</summary>
public interface IDrawsChildren;
