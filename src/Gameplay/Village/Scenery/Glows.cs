namespace Fernhallow;

/// <summary>The light of lamps and windows, which shows when it is dark.</summary>
public static class Glows
{
    /// <summary>The width of the drawn glow for a light of radius 1.</summary>
    internal const float SizeForRadius = 128 / DrawnRadius;

    private const float DrawnRadius = 46;
    private const string Name = "Glow";

    /// <summary>How bright all lamps are: its alpha goes from 0 by day to 1 at night.</summary>
    public static Light Lamps { get; } = new() { Tint = Color.Clear };

    private const float SecondsOfFlare = 1.4f;

    private static readonly ResetAtRestart _reset = new(() => Lamps.Tint = Color.Clear);

    /// <summary>Adds a glow for each light that the drawing's author has marked. What stands before the lamp hides it.</summary>
    public static void AddGlows(SceneObject parent, string drawing)
    {
        if (Sprites.Find(drawing) is not { Lights.Count: > 0 } picture) return;
        var glow = Sprites.Get("fx-glow");
        foreach (var light in picture.Lights)
        {
            var at = picture.ToLocal(new Vector2(light.X, light.Y));
            var thing = new SceneObject(Name) { Position = at, Components = { new SpriteRenderer { Sprite = glow, Light = Lamps } } };
            thing.Transform.Scale = new Vector2(light.Z / DrawnRadius);
            parent.Children.Add(thing);
        }
    }

    /// <summary>Lets all lamps of a thing shine for a moment, at any hour.</summary>
    internal static void Flare(SceneObject sceneObject)
    {
        foreach (var lamp in sceneObject.Children.Where(static c => c.Name == Name).ToArray())
        {
            var look = new SpriteRenderer { Sprite = Sprites.Get("fx-glow"), Lit = false };
            var flare = new SceneObject("Flare") { Position = lamp.Position, Components = { look } };
            flare.Transform.Scale = lamp.Transform.Scale * 1.5f; // by day it has to be seen, too
            sceneObject.Children.Add(flare);
            look.FadeTo(0, SecondsOfFlare).With(Ease.InQuad);
            flare.Destroy(after: SecondsOfFlare);
        }
    }
}
