namespace Fernhallow;

/// <summary>Tree that grows with the village. Each area that opens replaces the tree by a larger one.</summary>
internal static class VillageTree
{
    /// <summary>Position in the world, where the tree hides none of the small scenes (moments) of the village.</summary>
    internal static Vector2 Place { get; } = new(5.3f, 1.65f);

    private static readonly (string Drawing, float Size, string[] Beside)[] _stages =
    [
        ("tree-young", 0.6f, ["daisies"]), ("tree-young", 0.9f, ["flowers-a"]),
        ("tree-round", 0.6f, ["flowers-b"]), ("tree-round", 0.78f, ["mushrooms-a"]),
        ("tree-apple", 0.78f, ["flowers-a"]), ("tree-apple", 0.92f, ["bench"]),
    ];

    internal static List<ElementsByUnlockedAreas> Compose(SceneObject world)
    {
        var groups = new List<ElementsByUnlockedAreas>();
        foreach (var (i, (drawing, size, beside)) in _stages.Index())
        {
            SceneObject[] objects = [Plants.BeforeHouses(drawing, Place, size),
                .. beside.Select(static b => Plants.BeforeHouses(b, Place + new Vector2(0.36f, -0.22f), 0.7f))];
            foreach (var sceneObject in objects) world.Children.Add(sceneObject.Hidden());
            groups.Add(new ElementsByUnlockedAreas(i + 1, objects));
        }
        return groups;
    }
}
