namespace Fernhallow;

/// <summary>Map of the village: its cells, and the limits of the camera.</summary>
public static class VillageMap
{
    /// <summary>Part of the world that the camera may show, at any zoom, unless the window is higher than wide.</summary>
    public static RectF Bounds { get; } = new(new Vector2(-11.5f, -3.8f), new Vector2(8.6f, 8.6f));

    /// <summary>Part of the world that the camera may show in a window that is higher than wide. It has more forest at the top.</summary>
    public static RectF UprightBounds { get; } = Bounds with { Max = new Vector2(8.6f, 10.8f) };

    /// <summary>
    /// The part of <see cref="Bounds"/> that is worth showing. It lacks the forest at the lower edge, which is there only as a background
    /// for the row of goods.
    /// </summary>
    public static RectF VisibleBounds { get; } = Bounds with { Min = new Vector2(-11.5f, -2.28f) };

    public static GridMap Cells { get; } = GridMap.Read(Path.Combine(GameContent.Folder, "map", "village.txt"));

    /// <summary>
    /// First and last cell of the block that all areas form together, including closed areas. Only the plots in front of the great tree lie
    /// outside this block.
    /// </summary>
    public static (Vector3Int Low, Vector3Int High) Corners { get; } = CornersOf(Cells.Areas.Skip(1).SelectMany(static a => a.Tiles));

    /// <summary>
    /// Corners of the polygon in which the centre of the camera must stay. It covers the plots, and the pond and glades in front of them.
    /// </summary>
    public static Vector2[] CenterLimits => Diamond(Corners.Low - new Vector3Int(0, 2), Corners.High + new Vector3Int(1, 1));

    /// <summary>Outline of a small plant, relative to its foot.</summary>
    private static readonly Vector2[] _small =
        [new(0, -0.06f), new(-0.2f, 0), new(0.2f, 0), new(-0.12f, 0.33f), new(0.12f, 0.33f), new(0, 0.41f)];

    private static readonly HashSet<(int, int)> _plots = [.. Cells.Plots.Select(static c => (c.x, c.y))];

    /// <summary>Whether a mushroom or a flower with its foot at this position would cover a plot.</summary>
    public static bool IsOverPlot(Vector2 foot) => Array.Exists(_small, p => _plots.Contains(IsoGrid.CellAt(foot + p)));

    /// <summary>
    /// Returns all cells in a part of the world that the camera can show, and a border of cells around them. Objects that stand on the
    /// border may still be partly visible.
    /// </summary>
    /// <param name="margin">Width of the border, in world units.</param>
    public static IEnumerable<Vector3Int> VisibleCells(RectF area, float margin)
    {
        var reach = new RectF(area.Min - new Vector2(margin), area.Max + new Vector2(margin));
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

    /// <summary>Returns the corners of a block of cells, in world coordinates.</summary>
    public static Vector2[] Diamond(Vector3Int low, Vector3Int high) =>
        [IsoGrid.Corner(low.x, low.y), IsoGrid.Corner(high.x, low.y), IsoGrid.Corner(high.x, high.y), IsoGrid.Corner(low.x, high.y)];
}
