namespace Fernhallow.Village;

/// <summary>The light of lamps and windows, which shows when it is dark.</summary>
public static class Glows
{
    /// <summary>The width of the drawn glow for a light of radius 1.</summary>
    internal const float SizeForRadius = 128 / DrawnRadius;

    private const float DrawnRadius = 46;

    /// <summary>How bright all lamps are: its alpha goes from 0 by day to 1 at night.</summary>
    public static Light Lamps { get; } = new() { Tint = Color.Clear };

    private static readonly ResetAtRestart _reset = new(() => Lamps.Tint = Color.Clear);

    /// <summary>Adds a glow for each light that the drawing's author has marked. What stands before the lamp hides it.</summary>
    public static void Hang(SceneObject parent, string drawing)
    {
        if (Pictures.Find(drawing) is not { Lights.Count: > 0 } picture) return;
        var glow = Pictures.Get("fx-glow");
        foreach (var light in picture.Lights)
        {
            var at = picture.Place(new Vector2(light.X, light.Y));
            var thing = new SceneObject("Glow") { Position = at, Components = { new SpriteRenderer { Picture = glow, Light = Lamps } } };
            thing.Transform.Scale = new Vector2(light.Z / DrawnRadius);
            parent.Children.Add(thing);
        }
    }
}
