namespace Fernhallow;

/// <summary>
/// Pond in the clearing. Its water has its own light, because the blue light of the night would make it glow. At night the moon is
/// reflected in the water.
/// </summary>
public static class Pond
{
    public static Light Water { get; } = new();

    internal static Light Moon { get; } = new() { Tint = Color.Clear };

    private static readonly ResetAtRestart _reset = new(() => (Water.Tint, Moon.Tint) = (Color.White, Color.Clear));

    /// <summary>Sets the light that falls on the water. It is the world's light without most of its colour.</summary>
    /// <param name="moon">Brightness of the moon, from 0 to 1.</param>
    public static void SetLight(Color world, float moon)
    {
        Moon.Tint = Color.White with { A = moon };
        var grey = Sky.Brightness(world);
        Water.Tint = Color.Mix(world, new Color(grey, grey, grey * 1.15f), 0.75f);
    }

    public static SceneObject At(Vector2 at)
    {
        var pond = new SceneObject("Pond") { Position = at };
        foreach (var (order, sprite) in DrawnGroups.AddSprites(pond, "deco-pond").Index())
        {
            if (sprite.Owner.Name == "reeds")
            {
                sprite.Owner.Transform.Depth = at.Y - 0.3f;
                sprite.Owner.Add<Sway>();
                continue;
            }
            (sprite.SortingLayer, sprite.Order) = (SceneryLayers.Ground, 40 + order);
            if (sprite.Owner.Name != "water") continue;
            sprite.Light = Water;
            SpriteRenderer[] tapped = [sprite];
            pond.With(new TapArea { SpriteRenderers = () => tapped }, new Ripples { Water = sprite, Sound = "Pond_SFX_Gameplay" });
        }
        pond.Children.Add(new SceneObject("Moon")
        {
            Position = new Vector2(0.3f, 0.12f),
            Components = { new SpriteRenderer
                { Sprite = Sprites.Get("pond-moon"), SortingLayer = SceneryLayers.Ground, Order = 50, Light = Moon } },
        });
        return pond;
    }
}
