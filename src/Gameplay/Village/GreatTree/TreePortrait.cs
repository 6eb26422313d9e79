namespace Fernhallow;

/// <summary>The great tree for windows, with one of the faces that it makes in the village.</summary>
internal static class TreePortrait
{
    /// <summary>The faces are drawn on a higher sheet, as the tree also sleeps under a cap.</summary>
    private const float FaceSheet = 876f / 736;

    private const float WidthForHeight = 640f / 736;

    /// <param name="rect">Its height counts; the width follows.</param>
    /// <param name="face">A face of the drawing "great-tree-sleep".</param>
    /// <param name="tint">The light that falls on it; white when none is named.</param>
    internal static SceneObject Compose(RectLayout rect, string face, Color? tint = null)
    {
        var tree = Ui.Image("great-tree", RectLayout.Fill());
        var mood = Ui.Image(face,
            new RectLayout(Vector2.Zero, new Vector2(1, FaceSheet), RectLayout.Middle, Vector2.Zero, Vector2.Zero));
        if (tint is { } light) tree.Get<Image>()!.Tint = mood.Get<Image>()!.Tint = light;
        return Ui.Container("Great tree", rect with { Size = new Vector2(rect.Size.Y * WidthForHeight, rect.Size.Y) }, tree, mood);
    }
}
