using Fernhallow.Visitors;

namespace Fernhallow.Village;

/// <summary>Where a new building is offered first: the great tree and the houses hide nobody who will work or rest there.</summary>
internal static class PlotsInSight
{
    /// <returns>All of them when each is hidden; the player may still choose any.</returns>
    internal static Vector3Int[] Of(Vector3Int[] free, BuildingData building)
    {
        // People stand before the middle of a front.
        Vector2[] fronts = [IsoGrid.At(building.Size.x * 0.5f - 0.5f, -0.5f), IsoGrid.At(-0.5f, building.Size.y * 0.5f - 0.5f)];
        var seen = Array.FindAll(free, cell => Array.Exists(fronts, f => !StandingPlaces.IsHidden(IsoGrid.Center(cell.x, cell.y) + f)));
        return seen.Length > 0 ? seen : free;
    }
}
