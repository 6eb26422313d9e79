namespace Fernhallow;

/// <summary>Finds paths for characters between the cells of the village.</summary>
public sealed class SnuvelPathfinding : Component
{
    public const int WALKING_CONTENT = PlaceableContents.Walking;

    /// <summary>
    /// Extra cost of a cell behind the great tree, in steps. The crown of the tree would hide the heads of characters there.
    /// </summary>
    private const float CrownCost = 4;

    private GridPathFinder? myPathFinder;
    private Vector3Int myPathOffset;
    private Vector3Int[] walkableCoords = [];

    public static SnuvelPathfinding? Instance => Scenes.The<SnuvelPathfinding>();

    /// <summary>Returns the cells of the path, including both ends. Empty if there is no path.</summary>
    public List<Vector3Int> FindCoordsPath(Vector3Int startCoord, Vector3Int targetCoord)
    {
        if (myPathFinder == null) Rebuild(); // a neighbour may walk before this component is initialised
        var (start, target) = (startCoord + myPathOffset, targetCoord + myPathOffset);
        return [.. myPathFinder!.FindPath((start.x, start.y), (target.x, target.y))
            .Select(c => new Vector3Int(c.X - myPathOffset.x, c.Y - myPathOffset.y))];
    }

    public static List<Vector2> ConvertCoordsToWorldPositions(IEnumerable<Vector3Int> coordsPath) =>
        [.. coordsPath.Select(GridController.Instance.GetCoordToWorldPosition)];

    public List<Vector2> FindWorldPositionsPath(Vector2 startPosition, Vector2 targetPosition) =>
        ConvertCoordsToWorldPositions(
            FindCoordsPath(GridController.GetWorldPositionToCoord(startPosition), GridController.GetWorldPositionToCoord(targetPosition)));

    /// <summary>
    /// Returns a path along the streets for a character who stands beside them. It leads from the street cell nearest to the start to the
    /// one nearest to the target, through the middles of the cells.
    /// </summary>
    public List<Vector2> FindStreets(Vector2 start, Vector2 target)
    {
        return walkableCoords.Length == 0 ? [] : [.. FindCoordsPath(Nearest(start), Nearest(target)).Select(Middle)];

        static Vector2 Middle(Vector3Int cell) => IsoGrid.Center(cell.x, cell.y);
        Vector3Int Nearest(Vector2 place) => walkableCoords.MinBy(c => Vector2.DistanceSquared(Middle(c), place));
    }

    public void GetWalkableCoords() =>
        walkableCoords = GridController.Instance.GetAvailableCoordsForContent(new Vector2Int(1, 1), WALKING_CONTENT) ?? [];

    public void CreatePathFinder()
    {
        if (walkableCoords.Length == 0)
        {
            (myPathFinder, myPathOffset) = (new GridPathFinder(new ushort[0, 0]), default);
            return;
        }
        var (left, bottom) = (walkableCoords.Min(static c => c.x), walkableCoords.Min(static c => c.y));
        var grid = new ushort[walkableCoords.Max(static c => c.x) - left + 1, walkableCoords.Max(static c => c.y) - bottom + 1];
        foreach (var coord in walkableCoords) grid[coord.x - left, coord.y - bottom] = 1;
        var paths = VillageMap.Cells.Paths.Select(c => (c.x - left, c.y - bottom)).ToHashSet();
        var crownCells = walkableCoords.Where(static c => StandingPlaces.IsUnderCrown(IsoGrid.Center(c.x, c.y)))
            .Select(c => (c.x - left, c.y - bottom)).ToHashSet();
        (myPathFinder, myPathOffset) = (new GridPathFinder(grid, ExtraCost), new Vector3Int(-left, -bottom));

        float ExtraCost(int x, int y) => (paths.Contains((x, y)) ? 0 : 1) + (crownCells.Contains((x, y)) ? CrownCost : 0);
    }

    protected override void OnStarted() => MainSceneController.WhenReady(this, Initialize);

    private void Initialize()
    {
        Listen(GridAreas_StateController.Instance, a => a.OnUnlockedArea += OnUnlockedArea, a => a.OnUnlockedArea -= OnUnlockedArea);
        Rebuild();
    }

    private void OnUnlockedArea(GridArea area)
    {
        Log.Info(("SnuvelPathFinding OnUnlocked Area: " + area.Id).SetColor("green"));
        Rebuild();
    }

    private void Rebuild()
    {
        GetWalkableCoords();
        CreatePathFinder();
    }
}
