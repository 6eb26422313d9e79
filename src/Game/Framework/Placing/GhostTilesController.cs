/*
 * Draws the footprint of a held object as a set of tiles. The controller creates tiles when
 * SetSize needs more, reuses them afterwards, and passes visibility and validity on to each; a
 * tile only switches its renderer or picture.
 */
namespace Fernhallow.Framework;

/// <summary>One cell of the footprint under something that is held.</summary>
public sealed class GhostTile : Component
{
    public SpriteRenderer _mainRenderer { get; init; } = null!;

    public Picture? Free { get; init; }

    public Picture? Blocked { get; init; }

    public void SetVisible(bool visible) => _mainRenderer.Enabled = visible;

    public void SetValidPosition(bool valid) => _mainRenderer.Picture = valid ? Free : Blocked;
}

/// <summary>Shows which cells a held object would cover, and whether it may.</summary>
public sealed class GhostTilesController : Component
{
    private readonly List<GhostTile> _ghostTiles = [];
    private bool _visible;

    public Template ghostTilePrefab { get; init; } = null!;

    /// <summary>
    /// Falls back to the controller's own object while no parent is set.
    /// </summary>
    public SceneObject ghostTilesParent { get => field ?? Owner; set; } = null!;

    public IReadOnlyList<GhostTile> ghostTiles => _ghostTiles;

    public void SetSize(Vector2Int size)
    {
        var count = size.x * size.y;
        while (_ghostTiles.Count < count) _ghostTiles.Add(ghostTilePrefab.Instantiate(ghostTilesParent).Get<GhostTile>()!);
        // Surplus tiles are deactivated, not destroyed. Positions fill row by row: at size (2, 2),
        // tile 3 lies at (1, 1).
        for (var i = 0; i < _ghostTiles.Count; i++)
        {
            _ghostTiles[i].Owner.Active = i < count;
            _ghostTiles[i].SetVisible(_visible);
            if (i < count) _ghostTiles[i].Owner.Position = IsoGrid.Corner(i % size.x, i / size.x);
        }
    }

    public void SetVisible(bool visible)
    {
        // Remembered so that tiles made later by SetSize get the same visibility.
        _visible = visible;
        foreach (var tile in _ghostTiles) tile.SetVisible(visible);
    }

    public void SetValidPosition(bool valid)
    {
        foreach (var tile in _ghostTiles) tile.SetValidPosition(valid);
    }
}
