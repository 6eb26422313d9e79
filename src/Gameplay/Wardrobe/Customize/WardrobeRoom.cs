namespace Fernhallow;

/// <summary>Builds the room of the wardrobe, where a figure tries clothes on. It is designed for a size of 556 × 820.</summary>
internal static class WardrobeRoom
{
    internal static SceneObject Compose(RectLayout rect, out RenderTextureImage previewImage, params IEnumerable<SceneObject> children)
    {
        var figure = WardrobePreviews.Mirror(-211, out previewImage);
        return Ui.Container("Room", rect, Ui.Container("Inside", RectLayout.Fill(),
        [
            Whole("wardrobe-room"),
            Whole("wardrobe-curtains/left"),
            Whole("wardrobe-curtains/right"),
            Ui.Image("wardrobe-dummy", RectLayout.Center(136, 262, -150, -84)),
            Ui.Image("wardrobe-stage", RectLayout.Center(400, 150, 0, -226)),
            figure,
            .. children,
        ]).With(new Mask { Radius = 24 }), Ui.StretchedImage("wardrobe-edge", RectLayout.Fill(-3, -3, -3, -3)));
    }

    private static SceneObject Whole(string picture) => Ui.Image(picture, RectLayout.Fill());
}
