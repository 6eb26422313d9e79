namespace Fernhallow;

/// <summary>Creates trees, flowers, stones and other decorative objects.</summary>
public static class Plants
{
    private const string Leaves = "Leaves_SFX_Gameplay";
    private const string Wood = "House_SFX_Gameplay"; // sound of a tap on wood, and also on stone

    /// <summary>
    /// Objects with the light of the houses instead of the light of the ground, so that the player finds them at night. Red mushrooms would
    /// look black in the light of the ground.
    /// </summary>
    private static readonly string[] _lit = ["lamp-post", "signpost", "well", "bench", "area-sign", "mushroom-cheerful", "mushrooms-a"];

    /// <summary>Light that falls on plants and stones. In the blue light of the night, stones would look like blue balls.</summary>
    internal static Light Light { get; } = new();

    private static readonly ResetAtRestart _reset = new(static () => Light.Tint = Color.White);

    /// <summary>Objects that neighbours walk around.</summary>
    private static readonly string[] _solid = ["rock", "stump", "log", "signpost", "lamp-post", "mushroom-cheerful"];

    private static readonly string[] _leafy = ["leaves", "flowers", "reeds", "part-3-canopy", "part-4-blossom"];

    /// <summary>Sets the light that falls on plants. At night it is a little brighter and less blue than the light of the ground.</summary>
    /// <param name="moon">Brightness of the moon, from 0 to 1.</param>
    internal static void SetLight(Color world, float moon)
    {
        var grey = Sky.Brightness(world) * 1.25f;
        Light.Tint = Color.Mix(world, new Color(grey, grey, grey), 0.5f * moon);
    }

    /// <summary>Creates a plant with its foot at a position in the world. Its leaves move in the wind.</summary>
    /// <param name="tint">Colour that darkens the plant, for example deep in the forest. Null for white.</param>
    public static SceneObject Plant(string drawing, Vector2 at, float scale = 1, bool flipX = false, Color? tint = null)
    {
        var plant = new SceneObject(drawing) { Position = at };
        plant.Transform.Depth = at.Y;
        plant.Transform.Scale = new Vector2(scale);
        var light = _lit.Contains(drawing) ? Lights.Lamps : Light;
        foreach (var sprite in DrawnGroups.AddSprites(plant, drawing, light, flipX)) sprite.Tint = tint ?? Color.White;
        foreach (var part in plant.Children)
        {
            if (_leafy.Contains(part.Name)) part.Add<Sway>();
        }
        Glows.AddGlows(plant, drawing);
        if (drawing == "lamp-post") plant.Children.Add(Glows.OnGround("fx-pool", Glows.Lamps));
        if (_solid.Contains(drawing)) plant.Add<Obstacle>();
        var sound = SoundOf(drawing);
        var height = Sprites.Find(drawing) is { } whole ? whole.Size.Y / whole.PixelsPerUnit : 1;
        // The movement of a stone or a log is hard to see. So it turns further than a tree, and dust flies up.
        var sheds = sound switch { Leaves => "fx-leaf", Wood => "fx-puff", _ => "" };
        var turn = drawing is "rock" or "log" or "stump" ? 11 : 5;
        return plant.With(new ShakeOnTap { Degrees = Math.Clamp(turn / height, 4, 15), Sound = sound, ShedSprite = sheds });
    }

    /// <summary>Creates a plant that may stand in front of a house. A tap where both overlap goes to the plant.</summary>
    internal static SceneObject BeforeHouses(string drawing, Vector2 at, float scale)
    {
        var plant = Plant(drawing, at, scale);
        SpriteRenderer[] seen = [.. plant.GetBelow<SpriteRenderer>().Where(static s => s.Light != Glows.Lamps && s.Owner.Name != "shadow")];
        return plant.With(new TapArea { SpriteRenderers = () => seen });
    }

    /// <summary>Returns the foremost plant at a position in the world, or null.</summary>
    internal static ShakeOnTap? At(Vector2 world)
    {
        (ShakeOnTap Plant, SpriteRenderer Seen)? front = null;
        foreach (var plant in Scenes.FindAll<ShakeOnTap>())
        {
            var touched = plant.Owner.GetBelow<SpriteRenderer>().FirstOrDefault(s => s.Light != Glows.Lamps && s.IsOpaqueAt(world));
            if (touched != null && (front == null || touched.IsOver(front.Value.Seen))) front = (plant, touched);
        }
        return front?.Plant;
    }

    private static string SoundOf(string drawing) => drawing switch
    {
        "lamp-post" => "Lamp_SFX_Gameplay",
        "stump" or "log" or "rock" or "bench" or "area-sign" => Wood,
        _ => Leaves,
    };
}
