namespace Fernhallow;

/// <summary>A tree that was planted with the village. It is as large as the village: another one stands there after each area that
/// opens.</summary>
internal static class VillageTree
{
    /// <summary>Beside the small moments, and before none.</summary>
    internal static Vector2 Place { get; } = new(5.3f, 1.65f);

    private static readonly (string Drawing, float Size, string[] Beside)[] _years =
    [
        ("tree-young", 0.6f, ["daisies"]), ("tree-young", 0.9f, ["flowers-a"]),
        ("tree-round", 0.6f, ["flowers-b"]), ("tree-round", 0.78f, ["mushrooms-a"]),
        ("tree-apple", 0.78f, ["flowers-a"]), ("tree-apple", 0.92f, ["bench"]),
    ];

    internal static List<ElementsByUnlockedAreas> Compose(SceneObject world)
    {
        var groups = new List<ElementsByUnlockedAreas>();
        foreach (var (i, (drawing, size, beside)) in _years.Index())
        {
            SceneObject[] things = [Plants.BeforeHouses(drawing, Place, size),
                .. beside.Select(static b => Plants.BeforeHouses(b, Place + new Vector2(0.36f, -0.22f), 0.7f))];
            foreach (var thing in things) world.Children.Add(thing.Hidden());
            groups.Add(new ElementsByUnlockedAreas(i + 1, things));
        }
        return groups;
    }
}
