namespace Fernhallow;

/// <summary>Builds a portrait of the great tree for windows, with one of its faces from the village.</summary>
internal static class TreePortrait
{
    /// <summary>Height of a face's drawing, relative to the tree's drawing. It is higher because the sleeping tree wears a cap.</summary>
    private const float FaceSheet = 876f / 736;

    private const float WidthForHeight = 640f / 736;

    /// <param name="rect">Position and height of the portrait. The width follows from the height.</param>
    /// <param name="face">Name of a face in the drawing "great-tree-sleep".</param>
    /// <param name="tint">Colour of the light on the tree, or null for white.</param>
    internal static SceneObject Compose(RectLayout rect, string face, Color? tint = null)
    {
        var tree = Ui.Image("great-tree", RectLayout.Fill());
        var faceImage = Ui.Image(face,
            new RectLayout(Vector2.Zero, new Vector2(1, FaceSheet), RectLayout.Middle, Vector2.Zero, Vector2.Zero));
        if (tint is { } light) tree.Get<Image>()!.Tint = faceImage.Get<Image>()!.Tint = light;
        return Ui.Container("Great tree", rect with { Size = new Vector2(rect.Size.Y * WidthForHeight, rect.Size.Y) }, tree, faceImage);
    }
}
