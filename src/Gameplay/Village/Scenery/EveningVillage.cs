namespace Fernhallow;

/// <summary>
/// Picture of the village at nightfall, for windows and the opening story. The great tree sleeps, and there is light in the houses.
/// </summary>
internal static class EveningVillage
{
    private const int TreeHeight = 500;

    private static readonly Color _dusk = Color.Hex("#9F97D6");

    /// <summary>Houses in the order in which their lights go out.</summary>
    private static readonly (string Drawing, float X, float Y, float Height)[] _houses =
    [
        ("building-mushroom", 505, 80, 250), ("building-mill", -700, 172, 220), ("building-tea", 715, 158, 210),
        ("building-bakery", -505, 72, 260), ("building-tailor", 305, 176, 196), ("building-lumberjack", -305, 178, 196),
    ];

    /// <param name="scale">Scale of the houses. It is 1 for a picture that is 1920 pixels wide.</param>
    /// <returns>A picture that fills its parent. Its child "Village" holds the houses, and the great tree as the last child.</returns>
    internal static SceneObject Compose(float scale = 1)
    {
        var tree = TreePortrait.Compose(RectLayout.At(0.5f, 0, 0, TreeHeight, 0, 104), "great-tree-sleep/face-asleep", _dusk)
            .Holding(Lamps("great-tree", TreeHeight));
        var village = Ui.Container("Village", RectLayout.At(0.5f, 0, 1920, 700), [.. _houses.Select(static h => House(h, _dusk)), tree]);
        return new SceneObject("Evening")
        {
            // The picture is never cropped at its lower edge. So the houses stand on its hills in windows of every shape.
            Rect = RectLayout.Fill() with { Pivot = new Vector2(0.5f, 0) },
            Components = { new Image { Sprite = Sprites.Get("opening-evening"), FillsAndCrops = true, TakesTouches = false } },
            // The moon keeps its distance to the corner of the window, whatever the shape of the window is.
            Children = { Ui.Image("opening-moon", RectLayout.At(1, 1, 208, 208, -70, -90)).Sized(scale), village.Sized(scale) },
        };
    }

    /// <param name="house">Drawing of the house, its position on the lower edge of the parent, and its height.</param>
    /// <param name="light">Colour of the light that falls on the house.</param>
    internal static SceneObject House((string Drawing, float X, float Y, float Height) house, Color light)
    {
        var size = Sprites.Get(house.Drawing).Size;
        var image = Ui.Image(house.Drawing, RectLayout.Fill());
        image.Get<Image>()!.Tint = light;
        return Ui.Container(house.Drawing, RectLayout.At(0.5f, 0, house.Height * size.X / size.Y, house.Height, house.X, house.Y),
            image, Lamps(house.Drawing, house.Height));
    }

    /// <summary>Creates a glow for each light that is marked in a drawing.</summary>
    /// <param name="height">Height at which the drawing is shown, in pixels.</param>
    internal static SceneObject Lamps(string drawing, float height)
    {
        var image = Sprites.Get(drawing);
        var scale = height / image.Size.Y;
        return Ui.Container("Lamps", RectLayout.Fill(), image.Lights.Select(light =>
        {
            var size = light.Z * Glows.SizeForRadius * scale;
            var at = new Vector2(light.X, image.Size.Y - light.Y) * scale - new Vector2(size / 2);
            return Ui.Image("fx-glow", RectLayout.At(0, 0, size, size, at.X, at.Y));
        })).With(new Group());
    }
}
