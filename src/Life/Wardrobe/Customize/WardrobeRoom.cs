/*
 * Builds the room from layers inside a rounded mask, with the caller's children last; the edge is
 * a sibling of the masked area, so the mask doesn't cut it.
 */
namespace Fernhallow;

/// <summary>A room with curtains and a little stage, on which somebody tries clothes on. It wants 556 × 820.</summary>
internal static class WardrobeRoom
{
    internal static SceneObject Compose(RectLayout rect, out StageImage mirror, params IEnumerable<SceneObject> children)
    {
        // The feet come to y = -211, as the picture's centre lies 0.53 × 554, about 294, higher.
        // The image starts with the avatar's stage.
        var figure = WardrobeStages.Mirror(-211, out mirror);
        return Ui.Area("Room", rect, Ui.Area("Inside", RectLayout.Fill(),
        [
            Whole("wardrobe-room"),
            Whole("wardrobe-curtains/left"),
            Whole("wardrobe-curtains/right"),
            Ui.Picture("wardrobe-dummy", RectLayout.Center(136, 262, -150, -84)),
            Ui.Picture("wardrobe-stage", RectLayout.Center(400, 150, 0, -226)),
            figure,
            .. children,
        ]).With(new Mask { Radius = 24 }), Ui.Layer("wardrobe-edge", RectLayout.Fill(-3, -3, -3, -3)));
    }

    private static SceneObject Whole(string picture) => Ui.Picture(picture, RectLayout.Fill());
}
