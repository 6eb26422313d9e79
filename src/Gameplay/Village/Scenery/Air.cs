/*
 * Builds the scene tree for the air above the village, with Compose as the entry point.
 * Butterflies and fireflies form two groups, which are children of the result and are also given
 * to Sky as its day and night objects. Petals and cloud shadows stay outside both groups.
 */
namespace Fernhallow;

/// <summary>Creates the daylight of the village, and everything that flies: butterflies, fireflies, petals and clouds.</summary>
public static class Air
{
    private static readonly (float X, float Y, string Color)[] _butterflies =
        [(-2.2f, 1.4f, "#FFFFFF"), (2.4f, 1.9f, "#FFE08A"), (0.8f, 3.2f, "#BFD9FF"), (-1.1f, -0.4f, "#FFC2D1"), (3.9f, -0.1f, "#D9F0B4")];

    public static SceneObject Compose()
    {
        // Only the night group starts hidden.
        var (day, night) = (new SceneObject("Butterflies"), new SceneObject("Fireflies").Hidden());
        foreach (var (x, y, color) in _butterflies)
        {
            var butterfly = new SceneObject("Butterfly")
            { Position = new Vector2(x, y), Components = { new Butterfly { Color = Color.Hex(color) } } };
            // Sorts the butterfly as if it stood half a unit lower: at a height of 1.4 its depth
            // is 0.9.
            butterfly.Transform.Depth = y - 0.5f;
            day.Children.Add(butterfly);
        }
        night.Children.Add(Fireflies(new Vector2(3.1f, -0.4f), new Vector2(1.7f, 0.9f), 3));
        // This swarm covers about 15 times the area of the first (6.5 × 3.6 against 1.7 × 0.9) at
        // little more than twice the rate, so its fireflies are much sparser.
        night.Children.Add(Fireflies(new Vector2(-0.5f, 2.6f), new Vector2(6.5f, 3.6f), 7));
        return new SceneObject("Air")
        { Components = { new Sky { ByDay = day, ByNight = night } }, Children = { Petals(), day, night, Clouds() } };
    }

    private static SceneObject Fireflies(Vector2 at, Vector2 area, float rate) => new("Swarm")
    {
        Position = at,
        Components =
        {
            new ParticleEmitter
            {
                Sprite = Sprites.Get("firefly"), SortingLayer = SceneryLayers.Overhead, Light = Glows.Lamps, PlaysAtStart = true,
                    Rate = rate,
                SpawnRadius = area, Spread = 360, Speed = (0.05f, 0.18f), Lifetime = (2.5f, 5), Width = (0.1f, 0.18f), EndScale = 0.8f,
            },
        },
    };

    /// <summary>Creates the petals that fall from the great tree.</summary>
    private static SceneObject Petals() => new("Petals")
    {
        Position = new Vector2(0.2f, 2.2f),
        Components =
        {
            new ParticleEmitter
            {
                // Burst uses a direction of 90 for up, so -60 sends the petals down and a little
                // to the right.
                Sprite = Sprites.Get("fx-petal"), SortingLayer = SceneryLayers.Overhead,
                Light = Lights.Lamps, PlaysAtStart = true, Rate = 1.2f,
                SpawnRadius = new Vector2(1.5f, 0.8f), Direction = -60,
                Spread = 40, Speed = (0.2f, 0.4f), Lifetime = (4, 7), Width = (0.07f, 0.12f), EndScale = 1,
            },
        },
    };

    private static SceneObject Clouds()
    {
        var clouds = new SceneObject("Clouds");
        for (var i = 0; i < 3; i++)
        {
            // The clouds start on a falling diagonal, at (-12, 5.8), (-3, 2.9) and (6, 0), which
            // keeps them from moving as one row.
            clouds.Children.Add(new SceneObject("Cloud")
            {
                Position = new Vector2(i * 9 - 12, 5.8f - i * 2.9f),
                Components = { new SpriteRenderer
                    { Sprite = Sprites.Get("cloud-shadow"), SortingLayer = SceneryLayers.Overhead, Order = -1 }, new Drift() },
            });
        }
        return clouds;
    }
}
