namespace Fernhallow;

/// <summary>
/// Finds cells where a neighbour can stand and be seen. Water, building plots and places behind a house or below an icon are excluded. The
/// neighbour should also not cover other neighbours at work.
/// </summary>
internal static class StandingPlaces
{
    /// <summary>
    /// Height of the lower legs above the feet, in world units. A figure still counts as visible if only its lower legs are covered.
    /// </summary>
    private const float HideableHeight = 0.12f;
    private const float Face = 0.5f;

    /// <summary>Outline of a figure and the bubble with its wish, relative to the figure's feet.</summary>
    private static readonly Vector2[] _withBubble = [new(0, 0), new(0, Face), new(-0.35f, 1), new(0.35f, 1), new(0, 1.3f)];

    /// <summary>Offset from the middle of a figure to its elbow.</summary>
    private static readonly Vector2 _arm = new(0.2f, 0);

    /// <summary>Additional distance, in cells, that a neighbour accepts to avoid a place in front of busy neighbours.</summary>
    private const float DetourCells = 5;

    /// <summary>Distance in cells that is greater than the width of any village.</summary>
    private const float UnlimitedDistance = 100;

    /// <summary>
    /// Replaces <see cref="DetourCells"/> for a new neighbour in front of its own house. The value is small because the neighbour soon
    /// leaves, and because the player must see which house it belongs to.
    /// </summary>
    private const float StepsFromHome = 1.5f;

    /// <summary>Distance in world units below which two working neighbours overlap.</summary>
    private const float WorkDistance = 0.4f;

    /// <summary>
    /// Distance, in world units, by which the rectangle around a building is reduced at its sides and its top. The corners of that
    /// rectangle are empty, because the roof slopes.
    /// </summary>
    private const float Slope = 0.12f;

    /// <summary>Distance in world units at which even the great tree hides nobody.</summary>
    private const float HidingDistance = 3.5f;

    /// <summary>Cell in front of the great tree where the tree's crown covers no figure.</summary>
    internal static readonly Vector3Int BeforeTheTree = new(-1, 0);

    /// <summary>Area that a standing figure covers, relative to its feet.</summary>
    private static readonly RectF _behind = new(new Vector2(-0.4f, 0), new Vector2(0.4f, 0.6f));

    /// <summary>
    /// Area below the icon of a building, relative to the icon's lower end. The icon would cover the face of a figure whose feet are in
    /// this area.
    /// </summary>
    private static readonly RectF _underIcon = new(new Vector2(-0.75f, -0.7f), new Vector2(0.75f, 0.4f));

    private static readonly Dictionary<string, RectF> _houses = new(StringComparer.Ordinal);
    private static readonly ResetAtRestart _reset = new(_houses.Clear);

    private static IReadOnlyList<BuildingObject> Buildings => MainSceneController.Instance?.PlacedBuildings ?? [];

    /// <summary>
    /// Returns a random free cell, preferably one where the figure is visible and covers no busy neighbour. Null if the village is full.
    /// </summary>
    /// <param name="staysLong">Whether the figure will stand there for hours. Then places where neighbours may work later are avoided,
    /// too.</param>
    /// <param name="hasWish">Whether the figure has a wish. Then places where the player sees it and its bubble now are preferred.</param>
    internal static Vector3Int? Anywhere(bool staysLong = false, bool hasWish = false)
    {
        var (free, seen) = FindFreeCells();
        var busy = FindBusyPlaces(staysLong: staysLong);
        var apart = seen.FindAll(c => !IsBefore(c, busy));
        if (hasWish && apart.FindAll(IsInView) is { Count: > 0 } inView) return Dice.Pick(inView);
        return apart.Count > 0 ? Dice.Pick(apart) : seen.Count > 0 ? Dice.Pick(seen) : free is { Length: > 0 } ? Dice.Pick(free) : null;
    }

    /// <summary>Whether a figure on this cell and the bubble above it are on the screen, and not covered by controls.</summary>
    private static bool IsInView(Vector3Int cell) =>
        InGameUIController.Instance.OrNull()?.AreUncovered(_withBubble.Select(p => p + IsoGrid.Center(cell.x, cell.y))) == true;

    /// <summary>Returns the best free cell in front of a building or near it. Null if the village is full.</summary>
    /// <param name="isAtHome">Whether a new neighbour introduces itself in front of its own house. Crops, icons and moments are no
    /// obstacles then, because they make room for the introduction.</param>
    /// <param name="staysLong">As in <see cref="Anywhere"/>. The distance from the building is then unlimited.</param>
    internal static Vector3Int? FindNear(BuildingObject building, bool isAtHome = false, bool staysLong = false)
    {
        var (free, seen) = FindFreeCells(isAtHome);
        var door = building.SavedCoord + new Vector3Int(-1, -1);
        if (seen.Count == 0) return free is { Length: > 0 } ? GridController.GetClosestCoord(door, free) : null;
        var busy = FindBusyPlaces(isAtHome ? building : null, staysLong);
        var aside = isAtHome ? StepsFromHome : staysLong ? UnlimitedDistance : DetourCells;
        return seen.MinBy(c => Vector2.Distance(new Vector2(c.x, c.y), new Vector2(door.x, door.y)) + (IsBefore(c, busy) ? aside : 0)
            + (isAtHome && IsAtAnother(c, building) ? StepsFromHome : 0));
    }

    /// <summary>Whether the cell is so near to another neighbour's house that the player might think the figure lives there.</summary>
    private static bool IsAtAnother(Vector3Int cell, BuildingObject home)
    {
        var feet = IsoGrid.Center(cell.x, cell.y);
        var own = To(home);
        return Buildings.Any(b => b != home && b.BuildingData?.CharacterToGive != null && To(b) < own + WorkDistance / 2);

        float To(BuildingObject house) => GroundOf(house).Min(g => Vector2.Distance(g, feet));
    }

    private static (Vector3Int[]? Free, List<Vector3Int> Seen) FindFreeCells(bool forHello = false)
    {
        var grid = GridController.Instance;
        var free = grid.GetAvailableCoordsForContent(new Vector2Int(1, 1), CharacterRequest.CHARACTER_CONTENT)?
            .Where(c => grid.MyTilemap[c].CenterWorldPosition is var at && !Clearing.IsWater(at) && !Obstacle.IsAt(at)).ToArray();
        var (seen, moments) = (new List<Vector3Int>(), forHello ? SnuvelActivitiesManager.VisibleMoments : []);
        foreach (var cell in free ?? [])
        {
            var tile = grid.MyTilemap[cell];
            var at = tile.CenterWorldPosition;
            if ((tile.Content & PlaceableContents.Plot) == 0 && !Clearing.HidesFigureAt(at)
                && !(forHello ? Array.Exists(moments, BodyOf(at).Intersects) : Glades.IsInTheWay(at))
                && (forHello ? IsClearOfHouses(at) : CanBeSeen(at) && !BackgroundRewardsController.HidesFigureAt(at))) seen.Add(cell);
        }
        return (free, seen);
    }

    /// <summary>Part of a figure that must be visible, as a rectangle in the village.</summary>
    private static RectF BodyOf(Vector2 feet) => new(feet - _arm + new Vector2(0, HideableHeight), feet + _arm + new Vector2(0, Face));

    /// <summary>
    /// Returns the positions that a standing figure should not cover: places of work and rest, farms and similar buildings, and other
    /// standing figures.
    /// </summary>
    /// <param name="home">Building to ignore, because no neighbour works there yet.</param>
    private static Vector2[] FindBusyPlaces(BuildingObject? home = null, bool staysLong = false)
    {
        var standing = GridController.Instance.MyTilemap.Values.Where(static t => (t.Content & CharacterRequest.CHARACTER_CONTENT) != 0)
            .Select(static t => t.CenterWorldPosition).ToArray(); // these figures include the player's figure
        var spots = Buildings.Where(b => b != home).SelectMany(SpotsOf).SelectMany(s => staysLong ? s.Places : [s.SpotPosition]);
        var beds = Buildings.Where(static b => b.HasIcons).SelectMany(GroundOf);
        return [.. spots, .. beds, .. standing, .. standing.Select(static feet => feet + new Vector2(0, IsoGrid.CellHeight))];
    }

    /// <summary>Whether a figure on this cell would cover part of the building, or a neighbour that works or rests there.</summary>
    internal static bool IsBefore(Vector3Int cell, BuildingObject building) =>
        IsBefore(cell, [.. GroundOf(building), .. SpotsOf(building).SelectMany(static s => s.Places)]);

    private static IEnumerable<Vector2> GroundOf(BuildingObject building) =>
        building.CurrentCoords.Select(static c => IsoGrid.Center(c.x, c.y));

    private static IReadOnlyList<InteractionSpot> SpotsOf(BuildingObject building) => building.ActivityBuilding?.Spots ?? [];

    private static bool IsBefore(Vector3Int cell, Vector2[] busy) =>
        Array.Exists(busy, s => _behind.Contains(s - IsoGrid.Center(cell.x, cell.y)));

    /// <summary>Whether a figure at this position is visible: neither a building nor a building's icon covers it.</summary>
    internal static bool CanBeSeen(Vector2 feet) => IsClearOfHouses(feet) && !Buildings.Any(
        b => b.HasIcons && _underIcon.Contains(feet - b.BuildingUIController!.Icons.Owner.Transform.WorldPosition));

    private static bool IsClearOfHouses(Vector2 feet) =>
        !IsHidden(feet - _arm) && !IsHidden(feet) && !IsHidden(feet + _arm) && !IsUnderCrown(feet);

    /// <summary>Whether a building covers more than the lower legs of a figure at this position.</summary>
    internal static bool IsHidden(Vector2 feet)
    {
        foreach (var building in Buildings)
        {
            if (building.Owner.Transform.WorldDepth >= feet.Y || building.BuildingData is not { } kind) continue;
            var from = feet - building.Owner.Transform.WorldPosition;
            if (BoundsOf(kind.Drawing).Contains(from + new Vector2(0, HideableHeight))) return true;
        }
        return false;
    }

    /// <summary>Returns the buildings that stand close to a house and in front of it. They may hide a neighbour who works there.</summary>
    internal static OcclusionMap FindHousesBefore(Transform house) => OcclusionMap.Of(Buildings.Where(b =>
        b.Owner.Transform.WorldDepth < house.WorldDepth
        && Vector2.Distance(b.Owner.Transform.WorldPosition, house.WorldPosition) < HidingDistance));

    /// <summary>Whether the crown of the great tree covers the face of a figure at this position.</summary>
    internal static bool IsUnderCrown(Vector2 feet) =>
        MainSceneController.Instance?.GetPlacedBuildingById(BuildingIds.GreatTree, out var tree) == true
        && tree!.Owner.Transform.WorldDepth < feet.Y
        && tree.Owner.GetBelow<SpriteRenderer>().Any(s => s.Owner.Name != "shadow" && s.IsOpaqueAt(feet + new Vector2(0, Face)));

    /// <summary>Whether water, an <see cref="Obstacle"/>, a building or a waiting figure is at this position.</summary>
    internal static bool IsOccupied(Vector2 feet)
    {
        if (Clearing.IsWater(feet) || Obstacle.IsAt(feet)) return true;
        if (!GridController.Instance.MyTilemap.TryGetValue(GridController.GetWorldPositionToCoord(feet), out var tile)) return false;
        var isInMiddle = Vector2.Distance(tile.CenterWorldPosition, feet) < WorkDistance / 2; // figures wait in the middle of a cell
        return (tile.Content & PlaceableContents.Building) != 0
            || (isInMiddle && (tile.Content & CharacterRequest.CHARACTER_CONTENT) != 0);
    }

    /// <summary>Whether another neighbour works or rests too near to this position, at a different spot.</summary>
    internal static bool IsCrowded(Vector2 feet, InteractionSpot own) => CharactersManager.Instance?.CharactersInScene
        .Exists(n => n.InteractionSpot is { } spot && spot != own && Vector2.Distance(spot.SpotPosition, feet) < WorkDistance) == true;

    /// <summary>
    /// Rectangle that a building's drawing covers without its shadow, relative to the centre of the building's first cell.
    /// </summary>
    internal static RectF BoundsOf(string drawing)
    {
        if (_houses.TryGetValue(drawing, out var known)) return known;
        var (low, high) = (new Vector2(float.MaxValue), new Vector2(float.MinValue));
        foreach (var part in Sprites.Parts(drawing))
        {
            if (part.Name.EndsWith("shadow", StringComparison.Ordinal)) continue;
            (low, high) = (Vector2.Min(low, part.Trimmed.Min / part.PixelsPerUnit),
                Vector2.Max(high, part.Trimmed.Max / part.PixelsPerUnit));
        }
        var toCorner = new Vector2(0, -IsoGrid.CellHeight / 2);
        return _houses[drawing] = new RectF(low + toCorner + new Vector2(Slope, 0), high + toCorner - new Vector2(Slope));
    }
}
