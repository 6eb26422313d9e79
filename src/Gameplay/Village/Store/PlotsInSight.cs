namespace Fernhallow;

/// <summary>
/// Chooses the plot on which a new building appears first. The whole building should be visible there, and also the neighbours who will
/// work or rest at it. It should hide as little as possible, and leave two adjacent plots free for larger buildings.
/// </summary>
internal static class PlotsInSight
{
    /// <summary>Distance between the points at which a drawing is tested, in world units.</summary>
    private const float Step = 0.12f;

    /// <summary>
    /// A plot is still good enough if the number of hidden points of the building is higher than on the best plot by at most this value.
    /// Roofs may overlap a little.
    /// </summary>
    private const int RoofOverlapTolerance = 4;

    private static readonly Vector2Int[] _pairs = [new(2, 1), new(1, 2)]; // two sizes, because buildings can't be turned

    /// <returns>The best plots. If the building would be hidden on every free plot, all free plots are returned, because the player may
    /// still choose any.</returns>
    internal static Vector3Int[] SortBySight(Vector3Int[] free, BuildingData building)
    {
        free = SparePairs(free, building);
        // Neighbours work in front of the middle of one of the two visible walls.
        Vector2[] fronts = [IsoGrid.ToWorld(building.Size.x * 0.5f - 0.5f, -0.5f), IsoGrid.ToWorld(-0.5f, building.Size.y * 0.5f - 0.5f)];
        var seen = Array.FindAll(free, cell => Array.Exists(fronts, f => !StandingPlaces.IsHidden(IsoGrid.Center(cell.x, cell.y) + f)));
        if (seen.Length == 0) return free;
        var (occlusion, points) = (new OcclusionMap(), PointsOf(building.Drawing));
        var hidden = seen.ToDictionary(static c => c, c => CountHiddenPoints(c, building.Size, points, occlusion));
        var least = hidden.Values.Min();
        var clear = Array.FindAll(seen, c => hidden[c] <= least + RoofOverlapTolerance);
        // Plots at the end of a row are preferred, so that adjacent plots stay free for larger buildings.
        var single = PlaceableObjects_Builder.Instance.GetAvailableCoordsForContent(new Vector2Int(1, 1), building.ContentMask) ?? [];
        var fewest = clear.Min(Beside);
        var best = Array.FindAll(clear, c => Beside(c) == fewest);
        var near = Array.FindAll(best, c => InGameUIController.Instance.AreUncovered(points.Select(p => p + IsoGrid.Center(c.x, c.y))));
        return near.Length > 0 ? near : best; // plots in the current view are preferred, so that the player sees the building at once

        int Beside(Vector3Int cell)
        {
            var own = GridController.GetCoordsFromSize(cell, building.Size);
            return single.Except(own).Count(c => Array.Exists(own, o => Math.Abs(o.x - c.x) + Math.Abs(o.y - c.y) == 1));
        }
    }

    /// <summary>
    /// Returns the free plots on which the building takes the least space from larger buildings. The player will later buy buildings that
    /// need two adjacent plots. Cheap ones are more important here, because the player buys the expensive ones last and has more land by
    /// then.
    /// </summary>
    private static Vector3Int[] SparePairs(Vector3Int[] free, BuildingData building)
    {
        var missing = AssetReferencesManager.Instance.GetAssetsByType<BuildingData>()
            .Where(b => b.Price > 0 && b != building && MainSceneController.Instance!.GetPlacedBuildingsCountById(b.ID) == 0)
            .OrderBy(static b => b.Price).ToArray();
        var rows = Array.ConvertAll(_pairs, size => (Needed: Array.FindAll(missing, b => b.Size == size),
            All: (PlaceableObjects_Builder.Instance.GetAvailableCoordsForContent(size, building.ContentMask) ?? [])
                .Select(at => GridController.GetCoordsFromSize(at, size)).ToArray()));
        return [.. free.ToLookup(Lacking).MinBy(static l => l.Key)!];

        float Lacking(Vector3Int cell)
        {
            var own = GridController.GetCoordsFromSize(cell, building.Size);
            return rows.Sum(r => r.Needed.Skip(Count(r.All, own)).Sum(static b => 1f / b.Price));
        }
    }

    /// <summary>Returns how many pairs of adjacent plots are left when some plots are taken.</summary>
    private static int Count(Vector3Int[][] pairs, IEnumerable<Vector3Int> taken)
    {
        var (count, full) = (0, taken.ToHashSet());
        foreach (var pair in pairs)
        {
            if (full.Overlaps(pair)) continue;
            full.UnionWith(pair);
            count++;
        }
        return count;
    }

    /// <summary>Returns how many points of a building would be hidden on a cell, or would cover another building.</summary>
    private static int CountHiddenPoints(Vector3Int cell, Vector2Int size, Vector2[] points, OcclusionMap occlusion)
    {
        var place = IsoGrid.Center(cell.x, cell.y);
        var depth = place.Y + IsoGrid.ToWorld(size.x / 2f, size.y / 2f).Y;
        return points.Count(point => occlusion.IsHiddenOrOnHouse(place + point, depth));
    }

    /// <summary>Returns the points at which a drawing is opaque, relative to the centre of the building's first cell.</summary>
    private static Vector2[] PointsOf(string drawing)
    {
        var (points, bounds, toCorner) = (new List<Vector2>(), StandingPlaces.BoundsOf(drawing), new Vector2(0, -IsoGrid.CellHeight / 2));
        for (var y = bounds.Min.Y; y < bounds.Max.Y; y += Step)
        {
            for (var x = bounds.Min.X; x < bounds.Max.X; x += Step)
            {
                var point = new Vector2(x, y);
                if (Sprites.Parts(drawing).Any(p => p.IsOpaqueAt((point - toCorner) * p.PixelsPerUnit))) points.Add(point);
            }
        }
        return [.. points];
    }
}
