namespace Fernhallow;

/// <summary>The village at nightfall, as stories and windows show it: the great tree sleeps, and there is light in the houses.</summary>
internal static class EveningVillage
{
    private const int TreeHeight = 500;

    private static readonly Color _dusk = Color.Hex("#9F97D6");

    /// <summary>In the order in which they fall asleep.</summary>
    private static readonly (string Drawing, float X, float Y, float Height)[] _houses =
    [
        ("building-mushroom", 505, 80, 250), ("building-mill", -700, 172, 220), ("building-tea", 715, 158, 210),
        ("building-bakery", -505, 72, 260), ("building-tailor", 305, 176, 196), ("building-lumberjack", -305, 178, 196),
    ];

    /// <param name="scale">The width of the picture for each pixel of a screen that is 1920 wide.</param>
    /// <returns>A picture that fills what it is put in. Its "Village" holds the houses, and the tree as the last.</returns>
    internal static SceneObject Compose(float scale = 1)
    {
        var tree = TreePortrait.Compose(RectLayout.At(0.5f, 0, 0, TreeHeight, 0, 104), "great-tree-sleep/face-asleep", _dusk)
            .Holding(Lamps("great-tree", TreeHeight));
        var village = Ui.Container("Village", RectLayout.At(0.5f, 0, 1920, 700), [.. _houses.Select(static h => House(h, _dusk)), tree]);
        return new SceneObject("Evening")
        {
            Rect = RectLayout.Fill() with { Pivot = new Vector2(0.5f, 0) }, // the houses stand on its hills
            Components = { new Image { Sprite = Sprites.Get("opening-evening"), FillsAndCrops = true, TakesTouches = false } },
            // In its own corner, whatever the window's shape takes from the sky.
            Children = { Ui.Image("opening-moon", RectLayout.At(1, 1, 208, 208, -70, -90)).Sized(scale), village.Sized(scale) },
        };
    }

    /// <param name="house">Its place on the lower edge of what it is put on, and its height.</param>
    /// <param name="light">What falls on it from the sky.</param>
    internal static SceneObject House((string Drawing, float X, float Y, float Height) house, Color light)
    {
        var size = Sprites.Get(house.Drawing).Size;
        var picture = Ui.Image(house.Drawing, RectLayout.Fill());
        picture.Get<Image>()!.Tint = light;
        return Ui.Container(house.Drawing, RectLayout.At(0.5f, 0, house.Height * size.X / size.Y, house.Height, house.X, house.Y),
            picture, Lamps(house.Drawing, house.Height));
    }

    /// <summary>A glow for each light that the drawing's author has marked, over a picture of it that is so high.</summary>
    internal static SceneObject Lamps(string drawing, float height)
    {
        var picture = Sprites.Get(drawing);
        var scale = height / picture.Size.Y;
        return Ui.Container("Lamps", RectLayout.Fill(), picture.Lights.Select(light =>
        {
            var size = light.Z * Glows.SizeForRadius * scale;
            var at = new Vector2(light.X, picture.Size.Y - light.Y) * scale - new Vector2(size / 2);
            return Ui.Image("fx-glow", RectLayout.At(0, 0, size, size, at.X, at.Y));
        })).With(new Group());
    }
}
