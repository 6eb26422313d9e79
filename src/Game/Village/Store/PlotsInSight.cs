using Fernhallow.Visitors;

namespace Fernhallow.Village;

/// <summary>
/// Where a new building is offered first: it is seen whole there, with all who will work or rest at it, and hides as little as can be.
/// </summary>
internal static class PlotsInSight
{
    /// <summary>Roofs may touch: so much of a square unit more than the best place hides nothing that counts.</summary>
    private const float Touch = 0.05f;

    /// <returns>All of them when each is hidden; the player may still choose any.</returns>
    internal static Vector3Int[] Of(Vector3Int[] free, BuildingData building)
    {
        // People stand before the middle of a front.
        Vector2[] fronts = [IsoGrid.At(building.Size.x * 0.5f - 0.5f, -0.5f), IsoGrid.At(-0.5f, building.Size.y * 0.5f - 0.5f)];
        var seen = Array.FindAll(free, cell => Array.Exists(fronts, f => !StandingPlaces.IsHidden(IsoGrid.Center(cell.x, cell.y) + f)));
        if (seen.Length == 0) return free;
        var least = seen.Min(c => Overlap(c, building));
        var clear = Array.FindAll(seen, c => Overlap(c, building) <= least + Touch);
        // From the ends of a row: what needs two plots wants to find them side by side.
        var single = PlaceableObjects_Builder.Instance.GetAvailableCoordsForContent(new Vector2Int(1, 1), building.ContentMask) ?? [];
        var fewest = clear.Min(Beside);
        return Array.FindAll(clear, c => Beside(c) == fewest);

        int Beside(Vector3Int cell)
        {
            var own = GridController.GetCoordsFromSize(cell, building.Size);
            return single.Except(own).Count(c => Array.Exists(own, o => Math.Abs(o.x - c.x) + Math.Abs(o.y - c.y) == 1));
        }
    }

    /// <summary>How much it and the other buildings would hide of each other.</summary>
    private static float Overlap(Vector3Int cell, BuildingData building)
    {
        var (sum, own) = (0f, At(building, IsoGrid.Center(cell.x, cell.y)));
        foreach (var other in MainSceneController.Instance.PlacedBuildings)
        {
            if (other.BuildingData is not { } kind) continue;
            var house = At(kind, other.Owner.Transform.WorldPosition);
            var common = Vector2.Min(own.Max, house.Max) - Vector2.Max(own.Min, house.Min);
            if (common is { X: > 0, Y: > 0 }) sum += common.X * common.Y;
        }
        return sum;

        static Box At(BuildingData kind, Vector2 place)
        {
            var house = StandingPlaces.HouseOf(kind.Drawing);
            return new Box(house.Min + place, house.Max + place);
        }
    }
}
