namespace Fernhallow;

/// <summary>Clearing in front of the great tree, with a pond, a well, lamps and flowers. No tree hides the view there.</summary>
public static class Clearing
{
    private static readonly Vector2 _pond = new(3.3f, -0.62f);

    private static readonly (string Drawing, float X, float Y)[] _things =
    [
        ("lamp-post", 5.65f, 1.62f), // this position is chosen so that the lamp hides no character
        ("lamp-post", -1.45f, -1.5f), ("lamp-post", 5.75f, -0.05f), ("signpost", -0.25f, -0.95f),
        ("well", 2.72f, 0.12f), ("stump", 4.55f, -1.2f),
        ("rock", 2.62f, -1.12f), ("fern", 2.72f, -1.3f), ("fern", -0.5f, -1.15f), ("fern", 5.4f, -0.1f),
        ("flowers-a", -1.5f, 0.28f), ("flowers-b", 0.55f, -0.5f),
        ("flowers-a", 3.9f, 1.35f), ("flowers-b", -0.4f, 2.45f), ("flowers-a", 0.9f, 2.6f),
        ("flowers-b", 3.5f, 0.3f), ("flowers-a", 4.22f, -1.1f),
        ("mushroom-cheerful", 2.0f, -1.15f), ("bush-blossom", 5.35f, -0.45f), ("bush", 2.3f, -1.5f),
        ("tree-apple", 6.75f, 0.95f), ("tree-apple", 6.2f, 1.45f),
    ];

    /// <summary>Drawings and positions of all objects in the clearing, to check that they don't hide plots.</summary>
    internal static IEnumerable<(string Drawing, Vector2 Foot)> Things => _things.Select(static t => (t.Drawing, new Vector2(t.X, t.Y)));

    /// <summary>Whether a position must stay free of trees.</summary>
    public static bool Contains(Vector2 at) => ((at - new Vector2(2.7f, -0.5f)) / new Vector2(2.5f, 1.5f)).LengthSquared() < 1
        || Array.Exists(_things, t => t.Drawing == "lamp-post" && Vector2.Distance(at, new Vector2(t.X, t.Y)) < 0.75f);

    /// <summary>Whether a tree with its foot at this position would hide the pond.</summary>
    public static bool WouldTreeHidePond(Vector2 at) => MathF.Abs(at.X - 2.9f) < 2.1f && at.Y is > -2.45f and < 0;

    /// <summary>Whether a position lies in the pond or on its shore.</summary>
    public static bool IsWater(Vector2 at) => ((at - _pond) / new Vector2(1.1f, 0.7f)).LengthSquared() < 1;

    /// <summary>Whether a post or the well hides a part of a character who stands at this position.</summary>
    public static bool HidesFigureAt(Vector2 feet) =>
        Array.Exists(_things, t => MathF.Abs(feet.X - t.X) < (t.Drawing == "well" ? 0.45f : 0.25f)
        && feet.Y > t.Y && feet.Y - t.Y < (t.Drawing == "well" ? 0.6f : t.Drawing.EndsWith("post", StringComparison.Ordinal) ? 0.85f : 0));

    public static SceneObject Compose()
    {
        var clearing = new SceneObject("Clearing") { Children = { Pond.At(_pond) } };
        foreach (var (drawing, x, y) in _things)
        {
            var plant = Plants.BeforeHouses(drawing, new Vector2(x, y), 0.92f);
            if (drawing == "well") Swing(plant, "bucket", 32, "Well_SFX_Gameplay", sheds: "fx-drop");
            if (drawing == "mushroom-cheerful") Swing(plant, "mushroom", 14, "Mushroom_SFX_Gameplay", "fx-heart", ExplainGreeting);
            if (drawing == "signpost") Swing(plant, "boards", 20, "Signpost_SFX_Gameplay", sheds: "fx-leaf");
            clearing.Children.Add(plant);
        }
        return clearing;
    }

    private static void ExplainGreeting() => PassingHint.ShowOnceNext("KnowsGreeting", "Hint_Greeting");

    private static void Swing(SceneObject sceneObject, string part, float degrees, string sound, string sheds, Action? explain = null)
    {
        sceneObject.Get<ShakeOnTap>()!.Enabled = false; // the object has its own reaction to taps, which replaces the usual one
        var swinging = sceneObject.Part(part).Get<SpriteRenderer>()!;
        sceneObject.With(new SwingOnTap { Part = swinging, Degrees = degrees, Sound = sound, ShedSprite = sheds, Explain = explain });
    }
}
