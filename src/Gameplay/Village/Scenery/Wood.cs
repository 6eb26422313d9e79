namespace Fernhallow;

/// <summary>
/// Forest around the village. It consists of groves, each with its own kinds of trees, and of glades. The edge of the forest is low, and
/// the forest gets darker with depth. All players have the same forest.
/// </summary>
public static class Wood
{
    /// <summary>Average distance between two groves, in cells.</summary>
    private const int GroveSize = 5;

    /// <summary>Number of cells with low plants in front of the village, where trees would hide the houses.</summary>
    private const int LowPlantDepth = 2;

    /// <summary>
    /// Tints of the trees, from the edge of the forest to its depth. There are only a few, because without a graphics card a separate
    /// sprite is prepared for each tint.
    /// </summary>
    private static readonly Color[] _shades = [Color.White, Color.Hex("#E0EDDF"), Color.Hex("#C2DAC8"), Color.Hex("#A9C9B8")];

    private static readonly string[][] _groves =
    [
        ["tree-round", "tree-round", "tree-oak"],
        ["tree-pine"],
        ["tree-oak", "tree-round"],
        ["tree-birch", "tree-birch", "tree-young"],
        ["tree-pine", "tree-pine", "tree-round"],
        ["tree-round", "tree-apple"],
        [], // a grove without trees is a glade
    ];

    private static readonly string[] _edge = ["bush", "fern", "tree-young", "bush-blossom", "fern", "bush", "flowers-b"];
    private static readonly string[] _glade = ["fern", "flowers-a", "stump", "bush-blossom", "mushrooms-a", "rock", "flowers-b", "log"];

    public static SceneObject Compose()
    {
        var wood = new SceneObject("Wood");
        foreach (var cell in VillageMap.VisibleCells(VillageMap.UprightBounds, 0.8f))
        {
            if (Grow(cell) is { } plant) wood.Children.Add(plant);
        }
        return wood;
    }

    private static SceneObject? Grow(Vector3Int cell)
    {
        var (depth, isInFront) = Depth(cell);
        var at = IsoGrid.Center(cell.x, cell.y);
        // A plant above the upper edge of the map would never be visible.
        if (depth < 1 || Clearing.Contains(at) || Glades.Contains(at) || at.Y > VillageMap.UprightBounds.Max.Y) return null;
        var hash = Ground.Hash(cell.x, cell.y);
        var grove = GroveAt(cell);
        var isLow = depth <= (isInFront ? LowPlantDepth : 1) || Clearing.WouldTreeHidePond(at) || Glades.WouldTreeHideGlade(at);
        var isGlade = grove.Length == 0 && depth < 9;
        // Low plants grow on every third cell. Trees stand close together where the player can see into the forest, and less close behind.
        if (isLow || isGlade ? hash % 3 != 0 : hash % (depth < 5 ? 5u : 3u) == 0) return null;
        var kinds = isLow ? _edge : isGlade ? _glade : grove.Length == 0 ? _groves[0] : grove;
        at += new Vector2(hash % 9 - 4f, hash / 9 % 9 - 4f) * 0.06f;
        var shade = _shades[Math.Clamp((depth - 1) / 2, 0, _shades.Length - 1)];
        return Plants.Plant(kinds[hash / 81 % (uint)kinds.Length], at, 0.94f + hash / 567 % 3 * 0.06f, tint: shade);
    }

    /// <summary>
    /// Returns the distance to the nearest cell of the village, in cells, and whether the cell lies in front of the village.
    /// </summary>
    private static (int Depth, bool IsInFront) Depth(Vector3Int cell)
    {
        var (low, high) = VillageMap.Corners;
        var (before, behind) = (Math.Max(low.x - cell.x, low.y - cell.y), Math.Max(cell.x - high.x, cell.y - high.y));
        return (VillageMap.Cells.Cells.Min(c => Math.Max(Math.Abs(c.x - cell.x), Math.Abs(c.y - cell.y))), before > 0 && behind < 3);
    }

    /// <summary>
    /// Returns the kinds of plants in the nearest grove. The middles of the groves lie irregularly, so that no border is straight.
    /// </summary>
    private static string[] GroveAt(Vector3Int cell)
    {
        var (nearest, found) = (float.MaxValue, 0u);
        for (var i = 0; i < 9; i++)
        {
            var (x, y) = (Floor(cell.x) + i % 3 - 1, Floor(cell.y) + i / 3 - 1);
            var hash = Ground.Hash(x + 311, y - 97);
            var middle = new Vector2(x * GroveSize + hash % GroveSize, y * GroveSize + hash / 16 % GroveSize);
            var distance = Vector2.DistanceSquared(middle, new Vector2(cell.x, cell.y));
            if (distance < nearest) (nearest, found) = (distance, hash);
        }
        return _groves[found / 256 % (uint)_groves.Length];

        static int Floor(int cells) => (int)MathF.Floor((float)cells / GroveSize);
    }
}
