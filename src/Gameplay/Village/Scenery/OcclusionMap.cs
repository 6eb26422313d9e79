namespace Fernhallow;

/// <summary>What stands in the village at the moment, and what it hides.</summary>
/// <param name="onlyHouses">Without plants, neighbours and whatever else.</param>
internal sealed class OcclusionMap(bool onlyHouses = false)
{
    /// <summary>A crown that lets one see through it for a while hides things all the same.</summary>
    private const float MinOpacity = 0.2f;

    private readonly (RectF Place, float Depth, SpriteRenderer Look, bool IsHouse, bool Walks)[] _things =
        [.. Scenes.FindAll<SpriteRenderer>().Where(static s => s.SortingLayer == SortingLayers.Default)
        .Select(static s => (s.Bounds, s.Owner.Transform.WorldDepth, s,
            IsHouse: s.Owner.GetAbove<BuildingObject>() != null, s.Owner.GetAbove<SortingGroup>() != null))
        .Where(t => t.IsHouse || !onlyHouses)];

    /// <summary>Whether something is drawn there, on the ground or high up.</summary>
    internal bool IsCovered(Vector2 point) => IsCoveredBy(point, static _ => true);

    /// <summary>Whether something that has its foot further down covers a point of what stands at this depth.</summary>
    internal bool IsHidden(Vector2 point, float depth) => IsCoveredBy(point, t => t.Depth < depth);

    /// <summary>The same without neighbours, who walk on, or whether the point covers a house that stands further up.</summary>
    internal bool IsHiddenOrOnHouse(Vector2 point, float depth) => IsCoveredBy(point, t => t.IsHouse || (!t.Walks && t.Depth < depth));

    private bool IsCoveredBy(Vector2 point, Func<(RectF Place, float Depth, SpriteRenderer Look, bool IsHouse, bool Walks), bool> counts)
    {
        foreach (var thing in _things) // hundreds, for each place that is tried
        {
            if (thing.Place.Contains(point) && counts(thing) && thing.Look.IsOpaqueAt(point, MinOpacity)) return true;
        }
        return false;
    }
}
