namespace Fernhallow;

/// <summary>A room with curtains and a little stage, on which somebody tries clothes on. It wants 556 × 820.</summary>
internal static class WardrobeRoom
{
    internal static SceneObject Compose(RectLayout rect, out RenderTextureImage mirror, params IEnumerable<SceneObject> children)
    {
        var figure = WardrobePreviews.Mirror(-211, out mirror);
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
