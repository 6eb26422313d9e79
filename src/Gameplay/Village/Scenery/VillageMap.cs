namespace Fernhallow;

/// <summary>The land of the village: its cells, and how far one can look.</summary>
public static class VillageMap
{
    /// <summary>What the camera may show, also from far away.</summary>
    public static RectF Bounds { get; } = new(new Vector2(-11.5f, -3.8f), new Vector2(8.6f, 8.6f));

    /// <summary>What is worth seeing of it: the wood below is for the goods, which lie over the lower edge of the picture.</summary>
    public static RectF VisibleBounds { get; } = Bounds with { Min = new Vector2(-11.5f, -2.28f) };

    public static GridMap Cells { get; } = GridMap.Read(Path.Combine(GameContent.Folder, "map", "village.txt"));

    /// <summary>
    /// The first and the last cell of the block that all areas make up, closed ones included. Only the plots before the great tree lie
    /// outside.
    /// </summary>
    public static (Vector3Int Low, Vector3Int High) Corners { get; } = CornersOf(Cells.Areas.Skip(1).SelectMany(static a => a.Tiles));

    /// <summary>Where the middle of the picture may lie: over the plots, and the pond and glades before them.</summary>
    public static Vector2[] CenterLimits => Diamond(Corners.Low - new Vector3Int(0, 2), Corners.High + new Vector3Int(1, 1));

    /// <summary>The outline of something small that grows, from its foot.</summary>
    private static readonly Vector2[] _small =
        [new(0, -0.06f), new(-0.2f, 0), new(0.2f, 0), new(-0.12f, 0.33f), new(0.12f, 0.33f), new(0, 0.41f)];

    private static readonly HashSet<(int, int)> _plots = [.. Cells.Plots.Select(static c => (c.x, c.y))];

    /// <summary>Whether a mushroom or a flower with its foot there would lie over a place for houses.</summary>
    public static bool IsOverPlot(Vector2 foot) => Array.Exists(_small, p => _plots.Contains(IsoGrid.CellAt(foot + p)));

    /// <summary>All cells in sight, and those around it whose things would reach into the picture.</summary>
    public static IEnumerable<Vector3Int> VisibleCells(float margin)
    {
        var reach = new RectF(Bounds.Min - new Vector2(margin), Bounds.Max + new Vector2(margin));
        for (var x = -24; x <= 30; x++)
        {
            for (var y = -24; y <= 30; y++)
            {
                if (reach.Contains(IsoGrid.Center(x, y))) yield return new Vector3Int(x, y);
            }
        }
    }

    private static (Vector3Int Low, Vector3Int High) CornersOf(IEnumerable<GridTile> tiles) =>
        (new Vector3Int(tiles.Min(static t => t.Coord.x), tiles.Min(static t => t.Coord.y)),
        new Vector3Int(tiles.Max(static t => t.Coord.x), tiles.Max(static t => t.Coord.y)));

    /// <summary>The corners of a block of cells.</summary>
    public static Vector2[] Diamond(Vector3Int low, Vector3Int high) =>
        [IsoGrid.Corner(low.x, low.y), IsoGrid.Corner(high.x, low.y), IsoGrid.Corner(high.x, high.y), IsoGrid.Corner(low.x, high.y)];
}
