namespace Fernhallow;

/// <summary>Shows which cells an object would cover, and whether it can be placed there.</summary>
public class GhostTilesController : Component
{
    private readonly List<GhostTile> _ghostTiles = [];
    private bool _visible;

    public Template ghostTilePrefab { get; init; } = null!;

    public SceneObject ghostTilesParent { get => field ?? Owner; set; } = null!;

    public Vector2Int size { get; set; }

    /// <summary>Length of a cell's side (X) and distance between two rows (Y), before the rotation.</summary>
    public Vector2 cellSize { get; set; } = Vector2.One;

    /// <summary>Rotation of the rows in degrees.</summary>
    public float gridAngle { get; set; }

    public IReadOnlyList<GhostTile> ghostTiles => _ghostTiles;

    /// <summary>
    /// Returns the position of a cell relative to the first cell. Before the rotation, each row begins half a cell further left than the
    /// row before.
    /// </summary>
    public static Vector2 GetPositionForCoord(Vector2 cellSize, Vector2Int coord, float angle)
    {
        var along = new Vector2(cellSize.X * (coord.x - coord.y / 2f), cellSize.Y * coord.y);
        return Vector2.Transform(along, Matrix3x2.CreateRotation(angle * MathF.PI / 180));
    }

    public void SetSize(Vector2Int size)
    {
        this.size = size;
        var count = size.x * size.y;
        while (_ghostTiles.Count < count) _ghostTiles.Add(ghostTilePrefab.Instantiate(ghostTilesParent).Get<GhostTile>()!);
        for (var i = 0; i < _ghostTiles.Count; i++)
        {
            _ghostTiles[i].Owner.Active = i < count;
            _ghostTiles[i].SetVisible(_visible);
        }
        UpdatePositions();
    }

    public void SetVisible(bool visible)
    {
        _visible = visible;
        foreach (var tile in _ghostTiles) tile.SetVisible(visible);
    }

    public void SetValidPosition(bool valid)
    {
        foreach (var tile in _ghostTiles) tile.SetValidPosition(valid);
    }

    /// <summary>Arranges the cells row by row.</summary>
    public virtual void UpdatePositions()
    {
        for (var i = 0; i < Math.Min(size.x * size.y, _ghostTiles.Count); i++)
            _ghostTiles[i].Owner.Position = GetPositionForCoord(cellSize, new Vector2Int(i % size.x, i / size.x), gridAngle);
    }
}
