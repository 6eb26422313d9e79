namespace Fernhallow.Engine;

/// <summary>
/// Position and size of a UI rectangle in its parent. The anchors are fractions of the parent's size. If both anchors are equal,
/// <c>Size</c> is the size of the rectangle; otherwise it is added to the distance between the anchors. <c>Offset</c> is the distance from
/// the anchor to the pivot.
/// </summary>
public readonly record struct RectLayout(Vector2 AnchorMin, Vector2 AnchorMax, Vector2 Pivot, Vector2 Offset, Vector2 Size)
{
    public static Vector2 Middle { get; } = new(0.5f, 0.5f);

    /// <summary>Returns the layout of a rectangle with a fixed size in the centre of its parent.</summary>
    public static RectLayout Center(float width, float height, float x = 0, float y = 0) =>
        new(Middle, Middle, Middle, new Vector2(x, y), new Vector2(width, height));

    /// <summary>
    /// Returns the layout of a rectangle with a fixed size at a corner, an edge or any other point of its parent. The anchor and the pivot
    /// are this point: (0, 0) is the bottom left corner, (1, 1) the top right one.
    /// </summary>
    public static RectLayout At(float anchorX, float anchorY, float width, float height, float x = 0, float y = 0)
    {
        var anchor = new Vector2(anchorX, anchorY);
        return new RectLayout(anchor, anchor, anchor, new Vector2(x, y), new Vector2(width, height));
    }

    /// <summary>Returns the layout of a rectangle that fills its parent except for margins.</summary>
    public static RectLayout Fill(float left = 0, float top = 0, float right = 0, float bottom = 0) =>
        new(Vector2.Zero, Vector2.One, Middle, new Vector2((left - right) / 2, (bottom - top) / 2),
            new Vector2(-left - right, -top - bottom));

    /// <summary>Returns the layout of a rectangle with a fixed height that is as wide as its parent except for margins.</summary>
    /// <param name="anchorY">0 for the bottom of the parent, 1 for the top.</param>
    public static RectLayout Row(float anchorY, float height, float y = 0, float left = 0, float right = 0) =>
        new(new Vector2(0, anchorY), new Vector2(1, anchorY),
            new Vector2(0.5f, anchorY), new Vector2((left - right) / 2, y), new Vector2(-left - right, height));

    /// <summary>Returns the layout of a rectangle with a fixed width that is as high as its parent except for margins.</summary>
    /// <param name="anchorX">0 for the left edge of the parent, 1 for the right one.</param>
    public static RectLayout Column(float anchorX, float width, float x = 0, float top = 0, float bottom = 0) =>
        new(new Vector2(anchorX, 0), new Vector2(anchorX, 1),
            new Vector2(anchorX, 0.5f), new Vector2(x, (bottom - top) / 2), new Vector2(width, -top - bottom));
}
