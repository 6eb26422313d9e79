namespace Fernhallow;

/// <summary>
/// Where a new building is offered first: it leaves room for what needs two plots, is seen whole, with all who will work or rest at it, and
/// hides as little as can be.
/// </summary>
internal static class PlotsInSight
{
    /// <summary>How near to each other the points lie at which it is looked at.</summary>
    private const float Step = 0.12f;

    /// <summary>Roofs may touch: so many points more than at the best place hide nothing that counts.</summary>
    private const int RoofOverlapTolerance = 4;

    private static readonly Vector2Int[] _pairs = [new(2, 1), new(1, 2)]; // nothing can be turned

    /// <returns>All of them when each is hidden; the player may still choose any.</returns>
    internal static Vector3Int[] SortBySight(Vector3Int[] free, BuildingData building)
    {
        free = SparePairs(free, building);
        // People stand before the middle of a front.
        Vector2[] fronts = [IsoGrid.ToWorld(building.Size.x * 0.5f - 0.5f, -0.5f), IsoGrid.ToWorld(-0.5f, building.Size.y * 0.5f - 0.5f)];
        var seen = Array.FindAll(free, cell => Array.Exists(fronts, f => !StandingPlaces.IsHidden(IsoGrid.Center(cell.x, cell.y) + f)));
        if (seen.Length == 0) return free;
        var (town, look) = (new OcclusionMap(), PointsOf(building.Drawing));
        var hidden = seen.ToDictionary(static c => c, c => Crossed(c, building.Size, look, town));
        var least = hidden.Values.Min();
        var clear = Array.FindAll(seen, c => hidden[c] <= least + RoofOverlapTolerance);
        // From the ends of a row: what needs two plots wants to find them side by side.
        var single = PlaceableObjects_Builder.Instance.GetAvailableCoordsForContent(new Vector2Int(1, 1), building.ContentMask) ?? [];
        var fewest = clear.Min(Beside);
        var best = Array.FindAll(clear, c => Beside(c) == fewest);
        var near = Array.FindAll(best, c => InGameUIController.Instance.AreUncovered(look.Select(p => p + IsoGrid.Center(c.x, c.y))));
        return near.Length > 0 ? near : best; // who need not go there sees it at once

        int Beside(Vector3Int cell)
        {
            var own = GridController.GetCoordsFromSize(cell, building.Size);
            return single.Except(own).Count(c => Array.Exists(own, o => Math.Abs(o.x - c.x) + Math.Abs(o.y - c.y) == 1));
        }
    }

    /// <summary>Nothing is offered that would take two plots in a row from a kind of house that is still to come and needs them, as long as
    /// there is another place. Where there is none, the dearest kind loses them: it comes last, when more land is open.</summary>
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

    /// <summary>How many fit side by side, when some plots are taken.</summary>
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

    /// <summary>How much of it would be hidden, or hide a part of another building.</summary>
    private static int Crossed(Vector3Int cell, Vector2Int size, Vector2[] look, OcclusionMap town)
    {
        var place = IsoGrid.Center(cell.x, cell.y);
        var depth = place.Y + IsoGrid.ToWorld(size.x / 2f, size.y / 2f).Y;
        return look.Count(point => town.IsHiddenOrOnHouse(place + point, depth));
    }

    /// <summary>Where something is drawn, from the centre of the building's first cell.</summary>
    private static Vector2[] PointsOf(string drawing)
    {
        var (points, box, toCorner) = (new List<Vector2>(), StandingPlaces.BoundsOf(drawing), new Vector2(0, -IsoGrid.CellHeight / 2));
        for (var y = box.Min.Y; y < box.Max.Y; y += Step)
        {
            for (var x = box.Min.X; x < box.Max.X; x += Step)
            {
                var point = new Vector2(x, y);
                if (Sprites.Parts(drawing).Any(p => p.IsOpaqueAt((point - toCorner) * p.PixelsPerUnit))) points.Add(point);
            }
        }
        return [.. points];
    }
}
