/*
 * Turns painted tile names into grid cells. BuildTiles creates one cell per painted tile, then
 * lets the rules add content to cells at relative positions and border cells beside it. Both steps
 * write to the same ordered dictionary, so later cells see what earlier ones added.
 */
namespace Fernhallow;

/// <summary>
/// Creates the cells of an area from the tiles that are painted on the map. Positions are relative to the builder's object, if it has one.
/// </summary>
public sealed class GridBuilderForTilemap2D : GridBuilder
{
    /// <summary>Names of the painted tiles by cell.</summary>
    public IReadOnlyDictionary<Vector3Int, string> MyTilemap { get; init; } = new Dictionary<Vector3Int, string>();

    public override GridTile[] BuildTiles()
    {
        var tiles = new OrderedDictionary<Vector3Int, GridTile>();
        // The fixed order makes the result independent of the dictionary's own order.
        foreach (var (coord, name) in MyTilemap.OrderBy(static p => (p.Key.z, p.Key.y, p.Key.x)))
        {
            var tile = CreateTile(coord, GridBuilderRules.ContentForName(name));
            // An earlier cell's rule may already have put content here: 32 there and 1 painted
            // give 33.
            if (tiles.TryGetValue(coord, out var there)) tile.Content |= there.Content;
            tiles[coord] = tile;
            AddAdjacentTiles(tile, tiles);
            AddBorders(tile, tiles);
        }
        return [.. tiles.Values];
    }

    private void AddAdjacentTiles(GridTile tile, OrderedDictionary<Vector3Int, GridTile> tiles)
    {
        foreach (var rule in GridBuilderRules.ContentRelativeToOtherContents)
        {
            // Compares the whole mask, not single bits: a base content of 1 doesn't match a cell
            // with 5.
            if (rule.baseContent != tile.Content) continue;
            var coord = tile.Coord + rule.relativePosition;
            if (tiles.TryGetValue(coord, out var there)) there.Content |= rule.relativeContent;
            else tiles.Add(coord, CreateTile(coord, rule.relativeContent));
        }
    }

    private void AddBorders(GridTile tile, OrderedDictionary<Vector3Int, GridTile> tiles)
    {
        foreach (var rule in GridBuilderRules.ContentForBorders)
        {
            var coord = tile.GetNeighborCoord(rule.direction);
            // A painted neighbour may not be in tiles yet, so HasNeighbor keeps a border from
            // taking its place.
            if (tile.HasNeighbor(rule.direction) || tiles.ContainsKey(coord)) continue;
            tiles.Add(coord, CreateTile(coord, rule.content));
            tile.AddNeighbor(rule.direction);
        }
    }

    private GridTile CreateTile(Vector3Int coord, int content)
    {
        var tile = new GridTile(coord, Place(IsoGrid.Center(coord.x, coord.y)), Place(IsoGrid.Corner(coord.x, coord.y)), content);
        foreach (var direction in Directions)
        {
            // Looks at the painted map rather than the cells built so far, so neighbours that come
            // later count too.
            if (MyTilemap.ContainsKey(tile.GetNeighborCoord(direction))) tile.AddNeighbor(direction);
        }
        return tile;
    }

    private Vector2 Place(Vector2 onMap) => HasOwner ? Owner.Transform.ToWorld(onMap) : onMap;
}
