namespace Fernhallow.Engine;

/// <summary>
/// How a UI rectangle lies in its parent. The anchors are fractions of the parent; with equal anchors <c>Size</c> is the
/// size itself, with a span it is what is added to the span. <c>Offset</c> moves the pivot away from the anchor.
/// </summary>
public readonly record struct RectLayout(Vector2 AnchorMin, Vector2 AnchorMax, Vector2 Pivot, Vector2 Offset, Vector2 Size)
{
    public static Vector2 Middle { get; } = new(0.5f, 0.5f);

    /// <summary>A rectangle of a given size around the parent's middle.</summary>
    public static RectLayout Center(float width, float height, float x = 0, float y = 0) =>
        new(Middle, Middle, Middle, new Vector2(x, y), new Vector2(width, height));

    /// <summary>Sticks to a corner, an edge or any other point of the parent: anchor and pivot are the same point.</summary>
    public static RectLayout At(float anchorX, float anchorY, float width, float height, float x = 0, float y = 0)
    {
        var anchor = new Vector2(anchorX, anchorY);
        return new RectLayout(anchor, anchor, anchor, new Vector2(x, y), new Vector2(width, height));
    }

    /// <summary>Fills the parent but for margins.</summary>
    public static RectLayout Fill(float left = 0, float top = 0, float right = 0, float bottom = 0) =>
        new(Vector2.Zero, Vector2.One, Middle, new Vector2((left - right) / 2, (bottom - top) / 2),
            new Vector2(-left - right, -top - bottom));

    /// <summary>As wide as the parent but for margins, a given height, stuck to the top (1), the middle or the bottom (0).</summary>
    public static RectLayout Row(float anchorY, float height, float y = 0, float left = 0, float right = 0) =>
        new(new Vector2(0, anchorY), new Vector2(1, anchorY),
            new Vector2(0.5f, anchorY), new Vector2((left - right) / 2, y), new Vector2(-left - right, height));

    /// <summary>As high as the parent but for margins, a given width, stuck to the left (0), the middle or the right (1).</summary>
    public static RectLayout Column(float anchorX, float width, float x = 0, float top = 0, float bottom = 0) =>
        new(new Vector2(anchorX, 0), new Vector2(anchorX, 1),
            new Vector2(anchorX, 0.5f), new Vector2(x, (bottom - top) / 2), new Vector2(width, -top - bottom));
}
