namespace Fernhallow;

/// <summary>What stands in the village at the moment, and what it hides.</summary>
/// <param name="onlyHouses">Without plants, neighbours and whatever else.</param>
internal sealed class Standing(bool onlyHouses = false)
{
    /// <summary>A crown that lets one see through it for a while hides things all the same.</summary>
    private const float Faintest = 0.2f;

    private readonly (Box Place, float Depth, SpriteRenderer Look, bool IsHouse, bool Walks)[] _things =
        [.. Scenes.FindAll<SpriteRenderer>().Where(static s => s.SortingLayer == SortingLayers.Default)
        .Select(static s => (s.Bounds, s.Owner.Transform.WorldDepth, s,
            IsHouse: s.Owner.GetAbove<BuildingObject>() != null, s.Owner.GetAbove<SortingGroup>() != null))
        .Where(t => t.IsHouse || !onlyHouses)];

    /// <summary>Whether something is drawn there, on the ground or high up.</summary>
    internal bool Covers(Vector2 point) => Meets(point, static _ => true);

    /// <summary>Whether something that has its foot further down covers a point of what stands at this depth.</summary>
    internal bool Hides(Vector2 point, float depth) => Meets(point, t => t.Depth < depth);

    /// <summary>The same without neighbours, who walk on, or whether the point covers a house that stands further up.</summary>
    internal bool Crosses(Vector2 point, float depth) => Meets(point, t => t.IsHouse || (!t.Walks && t.Depth < depth));

    private bool Meets(Vector2 point, Func<(Box Place, float Depth, SpriteRenderer Look, bool IsHouse, bool Walks), bool> counts)
    {
        foreach (var thing in _things) // hundreds, for each place that is tried
        {
            if (thing.Place.Contains(point) && counts(thing) && thing.Look.Covers(point, Faintest)) return true;
        }
        return false;
    }
}
