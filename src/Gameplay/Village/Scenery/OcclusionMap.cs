namespace Fernhallow;

/// <summary>Snapshot of all sprites that stand in the village, to find out what they hide.</summary>
/// <param name="sprites">The sprites that are tested.</param>
/// <param name="onlyHouses">Whether the snapshot contains only buildings, without plants, neighbours and other objects.</param>
internal sealed class OcclusionMap(IEnumerable<SpriteRenderer> sprites, bool onlyHouses = false)
{
    /// <summary>
    /// Smallest opacity at which a sprite hides things. It is low, because the crown of a tree also counts while <see cref="SeeThrough"/>
    /// makes it transparent.
    /// </summary>
    private const float MinOpacity = 0.2f;

    private readonly (RectF Place, float Depth, SpriteRenderer Renderer, bool IsHouse, bool Walks)[] _sprites =
        [.. sprites.Where(static s => s.SortingLayer == SortingLayers.Default)
        .Select(static s => (s.Bounds, s.Owner.Transform.WorldDepth, s,
            IsHouse: s.Owner.GetAbove<BuildingObject>() != null, s.Owner.GetAbove<SortingGroup>() != null))
        .Where(t => t.IsHouse || !onlyHouses)];

    internal OcclusionMap(bool onlyHouses = false) : this(Scenes.FindAll<SpriteRenderer>(), onlyHouses) { }

    /// <summary>Creates a snapshot of these buildings only, which is faster than one of the whole village.</summary>
    internal static OcclusionMap Of(IEnumerable<BuildingObject> buildings) =>
        new(buildings.SelectMany(static b => b.Owner.GetBelow<SpriteRenderer>()));

    /// <summary>Whether any sprite covers the point.</summary>
    internal bool IsCovered(Vector2 point) => IsCoveredBy(point, static _ => true);

    /// <summary>Whether a sprite covers the point and stands in front of an object at this depth.</summary>
    internal bool IsHidden(Vector2 point, float depth) => IsCoveredBy(point, t => t.Depth < depth);

    /// <summary>
    /// Whether the point lies on a building, or is hidden as in <see cref="IsHidden"/>. Neighbours don't count, because they soon walk on.
    /// </summary>
    internal bool IsHiddenOrOnHouse(Vector2 point, float depth) => IsCoveredBy(point, t => t.IsHouse || (!t.Walks && t.Depth < depth));

    private bool IsCoveredBy(Vector2 point, Func<(RectF Place, float Depth, SpriteRenderer Renderer, bool IsHouse, bool Walks),
    bool> counts)
    {
        foreach (var sprite in _sprites) // a loop is used here for speed, because hundreds of sprites are checked for each tested place
        {
            if (sprite.Place.Contains(point) && counts(sprite) && sprite.Renderer.IsOpaqueAt(point, MinOpacity)) return true;
        }
        return false;
    }
}
