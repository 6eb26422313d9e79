namespace Fernhallow;

/// <summary>Glow of lamps and windows, visible when it is dark.</summary>
public static class Glows
{
    /// <summary>Width of the glow's drawing for a light with a radius of 1.</summary>
    internal const float SizeForRadius = 128 / DrawnRadius;

    private const float DrawnRadius = 46;
    private const string Name = "Glow";

    /// <summary>Light of all lamps. Its alpha is their brightness, from 0 by day to 1 at night.</summary>
    public static Light Lamps { get; } = new() { Tint = Color.Clear };

    private const float SecondsOfFlare = 1.4f;

    private static readonly ResetAtRestart _reset = new(() => Lamps.Tint = Color.Clear);

    /// <summary>Adds a glow for each light that is marked in a drawing. Objects in front of a lamp hide its glow.</summary>
    public static void AddGlows(SceneObject parent, string drawing)
    {
        if (Sprites.Find(drawing) is not { Lights.Count: > 0 } sprite) return;
        var glow = Sprites.Get("fx-glow");
        foreach (var light in sprite.Lights)
        {
            var at = sprite.ToLocal(new Vector2(light.X, light.Y));
            var glowObject = new SceneObject(Name) { Position = at, Components = { new SpriteRenderer { Sprite = glow, Light = Lamps } } };
            glowObject.Transform.Scale = new Vector2(light.Z / DrawnRadius);
            parent.Children.Add(glowObject);
        }
    }

    /// <summary>Creates light on the ground.</summary>
    /// <param name="light">Light whose alpha is the brightness, such as <see cref="Lamps"/>.</param>
    internal static SceneObject OnGround(string drawing, Light light) => new("Light on the ground")
    {
        Components =
        {
            new SpriteRenderer { Sprite = Sprites.Get(drawing), SortingLayer = SceneryLayers.Ground, Order = 60, Light = light },
        },
    };

    /// <summary>Lets all lamps of an object shine briefly, by day as well.</summary>
    internal static void Flare(SceneObject sceneObject)
    {
        foreach (var lamp in sceneObject.Children.Where(static c => c.Name == Name).ToArray())
        {
            var renderer = new SpriteRenderer { Sprite = Sprites.Get("fx-glow"), Lit = false };
            var flare = new SceneObject("Flare") { Position = lamp.Position, Components = { renderer } };
            flare.Transform.Scale = lamp.Transform.Scale * 1.5f; // larger than usual, to be visible by day
            sceneObject.Children.Add(flare);
            renderer.FadeTo(0, SecondsOfFlare).With(Ease.InQuad);
            flare.Destroy(after: SecondsOfFlare);
        }
    }
}
